import { Container, Sprite as PixiSprite, type WebGLRenderer } from 'pixi.js';
import { Node } from '#platform/node';
import { createRenderer } from '#platform/renderer';
import { Sprite } from '#platform/sprite';
import { SpriteFrame } from '#platform/spriteFrame';
import { textureOf } from '#platform/texture';

const count = 2000;

const picture = document.createElement('canvas');
picture.width = picture.height = 8;
picture.getContext('2d')!.fillRect(0, 0, 8, 8);
const frame = new SpriteFrame(textureOf(picture));

const canvas = document.createElement('canvas');
canvas.style.cssText = 'width:320px;height:200px';
document.body.append(canvas);
const renderer: WebGLRenderer = await createRenderer(canvas);

const ours = new Node();
const nodes = Array.from({ length: count }, () => new Sprite(frame));
for (const node of nodes) ours.addChild(node);
const theirs = new Container();
const sprites = Array.from({ length: count }, () => new PixiSprite(frame.region));
theirs.addChild(...sprites);

function moveOurs(time: number): void {
  for (let i = 0; i < count; i++) nodes[i].setPosition((i * 7 + time) % 320, (i * 3 + time) % 200);
  renderer.render(ours.view);
}

function moveTheirs(time: number): void {
  for (let i = 0; i < count; i++) sprites[i].position.set((i * 7 + time) % 320, (i * 3 + time) % 200);
  renderer.render(theirs);
}

/** Script time of some frames; the drawing itself goes on beside it. */
function cost(move: (time: number) => void): number {
  const start = performance.now();
  for (let i = 0; i < 10; i++) move(i);
  return performance.now() - start;
}

const times = { ours: [] as number[], theirs: [] as number[] };
for (let round = 0; round < 60; round++) {
  times.ours.push(cost(moveOurs));
  times.theirs.push(cost(moveTheirs));
  await new Promise(requestAnimationFrame);
}
const median = (list: number[]) => list.slice(10).sort((a, b) => a - b)[25];
Object.assign(window, { ratio: median(times.theirs) / median(times.ours) });
