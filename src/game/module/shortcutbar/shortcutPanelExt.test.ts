import { patch } from '../../../../test/patch.ts';
import '#platform/headless';
import { beforeEach, expect, test, vi } from 'vitest';
import { PanelClassDic } from '#engine/ui/base/panelClassDic';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { Mgr } from '#game/main/mgr';
import { MainPlayerData } from '#game/module/player/mainPlayerData';
import { Mark } from '#game/utils/mark';
import { createTestStage } from '../../../../test/stage.ts';
import { ShortcutPanelExt } from './shortcutPanelExt';

let panel: ShortcutPanelExt;

beforeEach(async () => {
  await createTestStage();
  PanelClassDic.ShortcutPanelExt = ShortcutPanelExt;
  patch(Mgr, {
    player: { mainPlayer: new MainPlayerData() },
    strong: { mark: new Mark(() => 0) },
  });
  Mgr.uiMgr.ShowPanelByType('ShortcutPanelExt', PanelLayer.FIX);
  panel = Mgr.uiMgr.GetPanelByType('ShortcutPanelExt')!;
});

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
  panel.JumpSelf();
  expect(JumpToPt.mock.calls).toEqual(end ? [[{ x: end[0], y: end[1] }]] : []);
});
