/*
 * Checks how far NameArranger lifts stacks whose names overlap, using plain objects with just the
 * fields it reads around real layouts and bars. To see a final rise, a loop must pass an arranging
 * frame, one in ten, and then leave time to move 2 px a frame. The arranger's frame counter and
 * places are module state that carries over from test to test, so the loops have frames to spare.
 */
import { patch } from '../../../../../test/patch.ts';
import '#platform/headless';
import { expect, test } from 'vitest';
import { DisplayNode } from '#engine/common/displayNode';
import { NameArranger } from './nameArranger';
import { SceneBloodBar } from './sceneBloodBar';
import { EnumSceneDecorLayout, SceneDecorLayout } from './sceneDecorLayout';
import { SceneNameBar } from './sceneNameBar';
import { SceneTitleBar } from './sceneTitleBar';

function Named(x: number, y: number) {
  const oTop = new SceneDecorLayout(EnumSceneDecorLayout.Top, new DisplayNode());
  const oNameBar = new SceneNameBar();
  // The arranger skips a figure without `oNameShow`, and takes the name's width from it.
  patch(oNameBar, { oNameShow: { width: 100 } });
  oTop.Add(oNameBar);
  return { x, y, oNameBar, oCtrlDecor: { y: 0, visible: true, oTop }, oMoveRule: { IsMoving: () => false } };
}

test('the upper one of two overlapping names rises step by step, and sinks when there is room again', () => {
  const people = [Named(0, 10), Named(60, 0), Named(90, 20), Named(300, 0)];
  const Rises = (frames: number) => {
    for (let i = 0; i < frames; i++) NameArranger.OnFrame([...people, {}], () => true);
    return people.map(({ oCtrlDecor }) => oCtrlDecor.oTop.nRise);
  };
  expect(Rises(12)[0]).toBeLessThan(16);
  // The second name is lowest and stays. The first is 10 higher but needs 26, so it rises 16. The
  // third rises 6 over the second, then 26 more over the lifted first one, which makes 32.
  expect(Rises(40)).toEqual([16, 0, 32, 0]);
  people[1].x = 1000;
  expect(Rises(40)).toEqual([0, 0, 16, 0]);
});

test('three names on one spot are all readable, each above its HP bar', () => {
  const people = [Named(0, 0), Named(0, 0), Named(0, 0)];
  for (const { oCtrlDecor } of people) oCtrlDecor.oTop.Add(new SceneBloodBar());
  for (let i = 0; i < 60; i++) NameArranger.OnFrame(people, () => true);
  // Sorted as numbers, since the default order compares strings and would put 125 before 47.
  const [first, second, third] = people.map(({ oNameBar }) => oNameBar.y).sort((a, b) => a - b);
  const height = people[0].oNameBar.GetHeight();
  // The bar lies as far below its name as a name is high.
  expect(second - height - first).toBeGreaterThan(height / 2);
  expect(third - height - second).toBeGreaterThan(height / 2);
});

test('names on the same spot do not cover the local player’s title', () => {
  const [own, ...friends] = [Named(0, 0), Named(0, 1), Named(0, 2)];
  const otitleBar = new SceneTitleBar();
  own.oCtrlDecor.oTop.Add(otitleBar);
  // The title has to be in the stack and also on the object, because the arranger reads its height
  // from `otitleBar` there.
  const people = [{ ...own, otitleBar }, ...friends];
  for (let i = 0; i < 80; i++) NameArranger.OnFrame(people, () => true);
  const above = friends.map(({ y, oNameBar }) => y + oNameBar.y - own.oNameBar.y - otitleBar.GetHeight());
  expect(Math.min(...above)).toBeGreaterThan(otitleBar.GetHeight() / 2);
});

test('names ignore a figure that walks past, whose own name does not rise either', () => {
  const people = [Named(0, 0), Named(0, 10)];
  const Rises = () => {
    for (let i = 0; i < 60; i++) NameArranger.OnFrame(people, () => true);
    return people.map(({ oCtrlDecor }) => oCtrlDecor.oTop.nRise);
  };
  expect(Rises()).toEqual([0, 16]);
  // A walking figure is left out of the comparison and its target is 0, so its stack sinks again.
  people[1].oMoveRule.IsMoving = () => true;
  expect(Rises()).toEqual([0, 0]);
});
