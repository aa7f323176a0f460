import { call, curves, delay, ease, forever, moveBy, rotateBy, sequence } from '#platform/action';
import { Clip } from '#platform/clip';
import { director } from '#platform/director';
import { Draw } from '#platform/draw';
import { EditBox } from '#platform/editBox';
import { loadFont } from '#platform/fonts';
import { NineSlice } from '#platform/nineSlice';
import { Node } from '#platform/node';
import { Scene } from '#platform/scene';
import { Sprite } from '#platform/sprite';
import { SpriteFrame } from '#platform/spriteFrame';
import { Text } from '#platform/text';
import { textureFromCanvas } from '#platform/texture';

document.body.style.background = '#555';
await director.start(document.body);
await loadFont('kai', '/node_modules/@fontsource/lxgw-wenkai/files/lxgw-wenkai-latin-700-normal.woff2');
const canvas = document.createElement('canvas');
canvas.width = canvas.height = 64;
const c = canvas.getContext('2d')!;
c.fillStyle = '#c33';
c.fillRect(0, 0, 64, 64);
c.fillStyle = '#fc3';
c.fillRect(8, 8, 48, 20);
c.fillStyle = '#36c';
c.beginPath();
c.arc(20, 44, 10, 0, 7);
c.fill();
const frame = new SpriteFrame(textureFromCanvas(canvas));

const scene = new Scene();
director.runScene(scene);
const back = new Draw();
back.rect(0, 0, 1334, 750, { fill: 0x99a37c });
scene.addChild(back);

const one = new Sprite(frame);
one.setPosition(100, 100);
scene.addChild(one);
const child = new Sprite(frame);
child.setPosition(64, 64);
child.scale = 0.5;
one.addChild(child);
const below = new Sprite(frame);
below.setPosition(0, 64);
below.rotation = 45;
below.color = 0x88ff88;
one.addChild(below, -1);

const gray = new Sprite(frame);
gray.gray = true;
gray.setPosition(250, 100);
scene.addChild(gray);
const flipped = new Sprite(frame);
flipped.flipX = true;
flipped.setPosition(350, 100);
scene.addChild(flipped);
const half = new Sprite(frame);
half.opacity = 128;
half.setPosition(450, 100);
scene.addChild(half);

const slice = new NineSlice(frame, { left: 8, top: 8, right: 8, bottom: 8 });
slice.setContentSize(200, 90);
slice.setPosition(620, 100);
scene.addChild(slice);
const grayslice = new NineSlice(frame, { left: 8, top: 8, right: 8, bottom: 8 });
grayslice.setContentSize(100, 90);
grayslice.gray = true;
grayslice.setPosition(800, 100);
scene.addChild(grayslice);

const clip = new Clip();
clip.setContentSize(100, 60);
clip.setPosition(900, 70);
for (let i = 0; i < 3; i++) {
  const s = new Sprite(frame);
  s.setPosition(20 + i * 50, 30);
  clip.addChild(s);
}
scene.addChild(clip);

let y = 700;
for (const size of [14, 18, 20, 24, 30, 40]) {
  const t = new Text(`听雨镇 问剑青城 Lv.68 gyjpq 1286540 【寒霜】${size}`, { font: 'kai', size, color: 0x2b2622 });
  t.setAnchor(0, 0.5);
  t.setPosition(30, y);
  scene.addChild(t);
  const o = new Text(`黑风寨主 outline Agy${size}`, {
    font: 'kai',
    size,
    color: 0xffe08a,
    outline: { color: 0x2b1a10, width: 2 },
    underline: size === 24 ? 1 : 0,
  });
  o.setAnchor(0, 0.5);
  o.setPosition(780, y);
  scene.addChild(o);
  y -= size + 22;
}
const shadow = new Text('江湖夜雨十年灯', {
  font: 'kai',
  size: 36,
  color: 0xffffff,
  shadow: { color: 0x000000, x: 2, y: -2 },
});
shadow.setPosition(300, 330);
shadow.gray = false;
scene.addChild(shadow);
const spin = new Node();
spin.setContentSize(100, 20);
spin.setAnchor(0.5, 0.5);
spin.setPosition(600, 300);
const bar = new Draw();
bar.rect(0, 0, 100, 20, { fill: 0xaa3333 });
spin.addChild(bar);
spin.runAction(forever(rotateBy(2, 360)));
scene.addChild(spin);
const mover = new Sprite(frame);
mover.setPosition(700, 250);
mover.runAction(
  forever(
    sequence(
      ease(moveBy(1, 100, 0), curves.sineInOut),
      delay(0.2),
      ease(moveBy(1, -100, 0), curves.sineInOut),
      call(() => {}),
    ),
  ),
);
scene.addChild(mover);
const edit = new EditBox(240, 36, { font: 'kai', size: 24, placeholder: '请输入名字', color: 0x222222 });
edit.setPosition(900, 250);
scene.addChild(edit);
const log: string[] = ((window as any).log = []);
for (const [name, node] of Object.entries({ one, child, gray }))
  node.onTouch({
    swallow: true,
    began: (t) => node.containsWorldPoint(t.x, t.y) && (log.push(`${name} began`), true),
    ended: () => void log.push(`${name} ended`),
  });
(window as any).edit = edit;
