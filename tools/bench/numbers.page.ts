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
import { patch } from '../../test/patch.ts';
import { createBothRenderers } from './renderers';

const width = 667;
const height = 375;
const characters = '0123456789-';
const digitWidth = 22;
const digitHeight = 34;
const frameSeconds = 1 / 60;
/** New numbers in each frame, and the number of frames for which each is visible. */
const numbersPerFrame = 2;
const numberLifeFrames = 66;
const framesPerMeasurement = 20;

const { ours, theirs } = await createBothRenderers(width, height);

/** Draws all digits into one texture, as in the game. */
function drawDigits(): void {
  const canvas = patch(document.createElement('canvas'), {
    width: digitWidth * characters.length,
    height: digitHeight,
  });
  const context = canvas.getContext('2d')!;
  context.font = `${digitHeight}px sans-serif`;
  [...characters].forEach((sign, i) => {
    context.fillText(sign, i * digitWidth, digitHeight - 4);
  });
  const texture = textureFromCanvas(canvas);
  const atlas: Record<string, SpriteFrame> = {};
  [...characters].forEach((sign, i) => {
    const rect = { x: i * digitWidth, y: 0, width: digitWidth, height: digitHeight };
    atlas[`image/num/yellow_shangxue/${sign}.png`] = new SpriteFrame(texture, { rect });
  });
  UIRes.uiResPanelMap.set('public', atlas);
}

drawDigits();
const scene = new Scene();
scene.enter();
patch(Mgr, {
  sceneLayer: {
    AddTop: (node: Node) => scene.addChild(node),
    RemoveTop: (node: Node) => node.removeFromParent(false),
  },
});
const createFigure = (x: number, y: number) =>
  ({ x, y, blood: null, GetPixPt: () => ({ x, y: -y }) }) as unknown as SceneFightObject;
const attacker = createFigure(300, 180);
/** Enough figures that a number disappears before the next one appears over the same figure. */
const targets = Array.from({ length: 2 * numberLifeFrames * numbersPerFrame }, (_, i) =>
  createFigure(60 + 2 * i, 40 + (i % 12) * 20),
);

function drawOurFrame(frame: number): void {
  for (let i = 0; i < numbersPerFrame; i++)
    DamageNumbers.CreateDamageShow(
      attacker,
      targets[(frame * numbersPerFrame + i) % targets.length],
      1000 + frame,
      EnumResultType.NORMAL,
    );
  actions.step(frameSeconds);
  ours.render(scene.view);
}

BitmapFont.install({ name: 'damage', style: { fontFamily: 'sans-serif', fontSize: digitHeight }, chars: characters });
const stage = new Container();
const visibleTexts: { text: BitmapText; age: number; x: number; y: number }[] = [];
const unusedTexts: BitmapText[] = [];

/** Draws the same animation with PixiJS alone. */
function drawPixiFrame(frame: number): void {
  for (let i = 0; i < numbersPerFrame; i++) {
    const text =
      unusedTexts.pop() ?? new BitmapText({ text: '', style: { fontFamily: 'damage', fontSize: digitHeight } });
    text.text = `-${1000 + frame}`;
    const { x, y } = targets[(frame * numbersPerFrame + i) % targets.length];
    visibleTexts.push({ text, age: 0, x, y: height - y });
    stage.addChild(text);
  }
  for (const one of visibleTexts) {
    const progress = ++one.age / numberLifeFrames;
    const easedProgress = 1 - 2 ** (-10 * Math.min(1, progress * 2));
    one.text.position.set(one.x + 130 * easedProgress, one.y - 120 * Math.max(0, progress * 2 - 1));
    one.text.alpha = 1 - 0.6 * Math.max(0, progress * 2 - 1);
  }
  while (visibleTexts[0]?.age >= numberLifeFrames) {
    const { text } = visibleTexts.shift()!;
    text.removeFromParent();
    unusedTexts.push(text);
  }
  theirs.render(stage);
}

function measureFramesMs(drawFrame: (frame: number) => void, round: number): number {
  const start = performance.now();
  for (let i = 0; i < framesPerMeasurement; i++) drawFrame(round * framesPerMeasurement + i);
  return performance.now() - start;
}

/** Returns PixiJS's time divided by ours. */
async function measureSpeedRatio(): Promise<number> {
  const ourTimes: number[] = [];
  const pixiTimes: number[] = [];
  for (let round = 0; round < 96; round++) {
    ourTimes.push(measureFramesMs(drawOurFrame, round));
    pixiTimes.push(measureFramesMs(drawPixiFrame, round));
    await new Promise(requestAnimationFrame);
  }
  const visibleCount = scene.children.filter((child) => child instanceof BloodSpr && child.visible).length;
  if (Math.abs(visibleCount - visibleTexts.length) > visibleTexts.length / 4)
    throw new Error(`${visibleCount} numbers beside ${visibleTexts.length}`);
  const lowerQuartile = (times: number[]) => times.slice(24).sort((a, b) => a - b)[18];
  return lowerQuartile(pixiTimes) / lowerQuartile(ourTimes);
}
export type MeasureSpeedRatio = typeof measureSpeedRatio;
Object.assign(window, { measureSpeedRatio });
