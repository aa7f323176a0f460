import { BitmapFont, BitmapText, Container } from 'pixi.js';
import { UIRes } from '#engine/ui/base/uiRes';
import type { SceneFightObject } from '#game/base/scene/obj/sceneFightObject';
import { Mgr } from '#game/main/mgr';
import { BloodSpr } from '#game/module/fight/bloodSpr';
import { DamageNumbers } from '#game/module/fight/damageNumbers';
import { EnumResultType } from '#game/module/fight/fightResultInfo';
import { actions } from '#platform/actionRunner';
import type { Node } from '#platform/node';
import { Scene } from '#platform/scene';
import { SpriteFrame } from '#platform/spriteFrame';
import { textureFromCanvas } from '#platform/texture';
import { bothRenderers } from './renderers';

const width = 667;
const height = 375;
const signs = '0123456789-';
const digitWidth = 22;
const digitHeight = 34;
const tick = 1 / 60;
/** New numbers in each frame, and the number of frames for which each is visible. */
const born = 2;
const lives = 66;
const frames = 20;

const { ours, theirs } = await bothRenderers(width, height);

/** Draws all digits into one texture, as in the game. */
function drawDigits(): void {
  const canvas = Object.assign(document.createElement('canvas'), {
    width: digitWidth * signs.length,
    height: digitHeight,
  });
  const context = canvas.getContext('2d')!;
  context.font = `${digitHeight}px sans-serif`;
  [...signs].forEach((sign, i) => {
    context.fillText(sign, i * digitWidth, digitHeight - 4);
  });
  const texture = textureFromCanvas(canvas);
  const atlas: Record<string, SpriteFrame> = {};
  [...signs].forEach((sign, i) => {
    const rect = { x: i * digitWidth, y: 0, width: digitWidth, height: digitHeight };
    atlas[`image/num/yellow_shangxue/${sign}.png`] = new SpriteFrame(texture, { rect });
  });
  UIRes.uiResPanelMap.set('public', atlas);
}

drawDigits();
const scene = new Scene();
scene.enter();
Object.assign(Mgr, {
  sceneLayer: {
    AddTop: (node: Node) => scene.addChild(node),
    RemoveTop: (node: Node) => node.removeFromParent(false),
  },
});
const Fighter = (x: number, y: number) =>
  ({ x, y, blood: null, GetPixPt: () => ({ x, y: -y }) }) as unknown as SceneFightObject;
const attacker = Fighter(300, 180);
/** So many figures that a number ends before the next one begins over the same figure. */
const struck = Array.from({ length: 2 * lives * born }, (_, i) => Fighter(60 + 2 * i, 40 + (i % 12) * 20));

function ownFrame(frame: number): void {
  for (let i = 0; i < born; i++)
    DamageNumbers.CreateDamageShow(
      attacker,
      struck[(frame * born + i) % struck.length],
      1000 + frame,
      EnumResultType.NORMAL,
    );
  actions.step(tick);
  ours.render(scene.view);
}

BitmapFont.install({ name: 'damage', style: { fontFamily: 'sans-serif', fontSize: digitHeight }, chars: signs });
const stage = new Container();
const flying: { text: BitmapText; age: number; x: number; y: number }[] = [];
const free: BitmapText[] = [];

/** The same movement, written for PixiJS alone. */
function theirFrame(frame: number): void {
  for (let i = 0; i < born; i++) {
    const text = free.pop() ?? new BitmapText({ text: '', style: { fontFamily: 'damage', fontSize: digitHeight } });
    text.text = `-${1000 + frame}`;
    const { x, y } = struck[(frame * born + i) % struck.length];
    flying.push({ text, age: 0, x, y: height - y });
    stage.addChild(text);
  }
  for (const one of flying) {
    const share = ++one.age / lives;
    const out = 1 - 2 ** (-10 * Math.min(1, share * 2));
    one.text.position.set(one.x + 130 * out, one.y - 120 * Math.max(0, share * 2 - 1));
    one.text.alpha = 1 - 0.6 * Math.max(0, share * 2 - 1);
  }
  while (flying[0]?.age >= lives) {
    const { text } = flying.shift()!;
    text.removeFromParent();
    free.push(text);
  }
  theirs.render(stage);
}

function cost(draw: (frame: number) => void, round: number): number {
  const start = performance.now();
  for (let i = 0; i < frames; i++) draw(round * frames + i);
  return performance.now() - start;
}

/** Their time divided by ours, frame by frame. */
async function compare(): Promise<number> {
  const own: number[] = [];
  const other: number[] = [];
  for (let round = 0; round < 96; round++) {
    own.push(cost(ownFrame, round));
    other.push(cost(theirFrame, round));
    await new Promise(requestAnimationFrame);
  }
  const seen = scene.children.filter((child) => child instanceof BloodSpr && child.visible).length;
  if (Math.abs(seen - flying.length) > flying.length / 4) throw new Error(`${seen} numbers beside ${flying.length}`);
  const Quiet = (times: number[]) => times.slice(24).sort((a, b) => a - b)[18];
  return Quiet(other) / Quiet(own);
}
export type Compare = typeof compare;
Object.assign(window, { compare });
