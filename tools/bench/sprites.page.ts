import { Container, Sprite as PixiSprite, Texture as PixiTexture, WebGLRenderer } from 'pixi.js';
import { Node } from '#platform/node';
import { createRenderer } from '#platform/renderer';
import { Sprite } from '#platform/sprite';
import { SpriteFrame } from '#platform/spriteFrame';
import { textureFromCanvas } from '#platform/texture';

const count = 2000;

const picture = document.createElement('canvas');
picture.width = picture.height = 8;
picture.getContext('2d')!.fillRect(0, 0, 8, 8);

function newCanvas(): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  canvas.style.cssText = 'width:320px;height:200px';
  document.body.append(canvas);
  return canvas;
}

const ourRenderer = await createRenderer(newCanvas());
const ours = new Node();
const frame = new SpriteFrame(textureFromCanvas(picture));
const nodes = Array.from({ length: count }, () => new Sprite(frame));
for (const node of nodes) ours.addChild(node);

const theirRenderer = new WebGLRenderer();
await theirRenderer.init({ canvas: newCanvas(), width: 320, height: 200, resolution: 1 });
const theirs = new Container();
const texture = PixiTexture.from(picture, true);
const sprites = Array.from({ length: count }, () => new PixiSprite({ texture, anchor: 0.5 }));
theirs.addChild(...sprites);

function moveOurs(time: number): void {
  for (let i = 0; i < count; i++) nodes[i].setPosition((i * 7 + time) % 320, (i * 3 + time) % 200);
  ourRenderer.render(ours.view);
}

function moveTheirs(time: number): void {
  for (let i = 0; i < count; i++) sprites[i].position.set((i * 7 + time) % 320, (i * 3 + time) % 200);
  theirRenderer.render(theirs);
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
