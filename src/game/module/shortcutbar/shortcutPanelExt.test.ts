import { patch } from '../../../../test/patch.ts';
import '#platform/headless';
import { expect, test, vi } from 'vitest';
import { Mgr } from '#game/main/mgr';
import { ShortcutPanelExt } from './shortcutPanelExt';

test.each([
  ['as far as a jump reaches', 0, true, [30, 24]],
  ['only to the edge of the map', 6, true, [0, 40]],
  ["not while the player can't jump", 0, false, null],
])('the jump button jumps straight ahead: %s', (_where, direction, isAble, end) => {
  const JumpToPt = vi.fn();
  const player = {
    GetGridPt: () => ({ x: end?.[0] === 0 ? 5 : 30, y: 40 }),
    GetCurDirection: () => direction,
    CanSetState: () => isAble,
    oCtrlAutoPath: { JumpToPt, _GetFlyPath: (from: object, to: object) => [from, to] },
  };
  patch(Mgr, {
    mainPlayer: player,
    sceneAction: { oCtrlObject: player },
    sceneMap: { oMapGrid: { nGridWMax: 60, nGridHMax: 60 } },
  });
  new ShortcutPanelExt().JumpSelf();
  expect(JumpToPt.mock.calls).toEqual(end ? [[{ x: end[0], y: end[1] }]] : []);
});
