/*
 * Feeds NameRoom figures with names 100 px wide and one empty object, and expects the rise to be
 * gradual and to follow a change of place. The figures are plain objects around real layouts and
 * name bars.
 */
import '#platform/headless';
import { expect, test } from 'vitest';
import { DisplayNode } from '#engine/common/displayNode';
import { NameRoom } from './nameRoom';
import { EnumSceneDecorLayout, SceneDecorLayout } from './sceneDecorLayout';
import { SceneNameBar } from './sceneNameBar';

function Named(x: number, y: number) {
  const oTop = new SceneDecorLayout(EnumSceneDecorLayout.Top, new DisplayNode());
  const oNameBar = new SceneNameBar();
  // `Note` skips a figure whose name bar has no `oNameShow`, and reads the width from it.
  Object.assign(oNameBar, { oNameShow: { width: 100 } });
  oTop.Add(oNameBar);
  return { x, y, oNameBar, oCtrlDecor: { y: 0, visible: true, oTop } };
}

test('of names that would cover each other the farther one rises, step by step, and comes down again', () => {
  const people = [Named(0, 10), Named(60, 0), Named(90, 20), Named(300, 0)];
  const Rises = (frames: number) => {
    for (let i = 0; i < frames; i++) NameRoom.OnFrame([...people, {}], () => true);
    return people.map(({ oCtrlDecor }) => oCtrlDecor.oTop.nRise);
  };
  expect(Rises(12)[0]).toBeLessThan(16);
  expect(Rises(40)).toEqual([16, 0, 32, 0]);
  people[1].x = 1000;
  expect(Rises(40)).toEqual([0, 0, 16, 0]);
});
