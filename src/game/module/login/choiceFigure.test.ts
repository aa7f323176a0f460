import '#platform/headless';
import { createCanvas } from '@napi-rs/canvas';
import { expect, test, vi } from 'vitest';
import type { MAnimationObject } from '#engine/animation/animationObject';
import type { LoadArgs } from '#engine/loader/loadCell';
import { LoadMgr } from '#engine/loader/loadMgr';
import { actions } from '#platform/actionRunner';
import { Scene } from '#platform/scene';
import { SpriteFrame } from '#platform/spriteFrame';
import { textureFromCanvas } from '#platform/texture';
import { ChoiceFigure, firstCharacterId } from './choiceFigure';

test('a character stays visible until its standing animation is loaded, and a hidden one doesn’t reappear with it', () => {
  const frames = [new SpriteFrame(textureFromCanvas(createCanvas(8, 8) as never))];
  const pendingLoads = new Map<string, () => void>();
  vi.spyOn(LoadMgr, 'LoadAnimation').mockImplementation(((url: string, target: object, _: number, args: LoadArgs) => {
    const animjson = { mdirnum: 1, mloop: url.endsWith('enter') ? '0' : '1', minterval: 100, blendMode: 0 };
    pendingLoads.set(url.split('/').at(-1)!, () => args.complete!.call(target, { frames, animjson }));
  }) as never);
  vi.spyOn(LoadMgr, 'PreloadFiles').mockReturnValue(undefined as never);
  const scene = new Scene();
  scene.enter();
  const figure = new ChoiceFigure(firstCharacterId);
  scene.addChild(figure);
  const isSeen = () => figure.children.some((part) => part.visible && !!(part as MAnimationObject).frame);
  figure.PlayEntrance();
  pendingLoads.get('enter')!();
  for (let i = 0; i < 60; i++) actions.step(0.05);
  expect([isSeen(), figure.children.length]).toEqual([true, 2]);
  const FinishLoading = pendingLoads.get('stand5')!;
  figure.HideFigure();
  FinishLoading();
  expect(isSeen()).toBe(false);
  figure.PlayEntrance();
  pendingLoads.get('enter')!();
  const opacities = new Set<number>();
  for (let i = 0; i < 60; i++) {
    actions.step(0.05);
    opacities.add(figure.children[0].opacity);
  }
  expect([isSeen(), figure.children.length, ...opacities]).toEqual([true, 1, 255]);
  // The entrance animation is loaded now, so nothing waits for it.
  figure.PlayEntrance();
  expect(LoadMgr.isPreloadPaused).toBe(false);
  scene.destroy();
});

test('a character without an entrance animation appears at once', () => {
  vi.spyOn(LoadMgr, 'LoadAnimation').mockImplementation(((_url: string, target: object, _: number, args: LoadArgs) =>
    args.error!.call(target)) as never);
  vi.spyOn(LoadMgr, 'PreloadFiles').mockReturnValue(undefined as never);
  const scene = new Scene();
  scene.enter();
  const figure = new ChoiceFigure(firstCharacterId + 1);
  scene.addChild(figure);
  figure.PlayEntrance();
  for (let i = 0; i < 6; i++) actions.step(0.05);
  expect(figure.children.map(({ visible }) => visible)).toEqual([true]);
  scene.destroy();
});
