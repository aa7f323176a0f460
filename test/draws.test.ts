import { expect, test } from 'vitest';
import { Mgr } from '#game/main/mgr';
import { EnumActivityKey } from '#game/ways/activityKinds';
import { ActivityUtil } from '#game/ways/activityUtil';
import { countOf, goodsOf } from '../world/server/goods.ts';
import { item } from '../world/tables/items.ts';
import { Press, type TestGame, testGame } from './game.ts';

const { M_XYZP } = EnumActivityKey;

async function openWheel(goods: readonly (readonly [number, number])[] = []) {
  const game = await testGame({ level: 35, goods });
  ActivityUtil.OpenGuidePanel(M_XYZP);
  game.pass(100);
  const window = Mgr.uiMgr.GetPanelByType('XingYunZhuanPanPanelExt')!;
  return { ...game, window, wheel: window.luckyDrawPanel! };
}

/** What is his in all, wherever it lies. */
const wealth = ({ player }: Pick<TestGame, 'player'>) => JSON.stringify(goodsOf(player));

test('the first turn of a day is free: the light stops on what is already his', async () => {
  const game = await openWheel();
  const { wheel, player, pass } = game;
  expect(ActivityUtil.MarkOf(M_XYZP).count).toBe(1);
  expect(wheel.labCue2.GetString()).toBe('当前免费次数：1');
  const before = wealth(game);
  Press(wheel.btnGouMai);
  expect(wealth(game)).not.toBe(before);
  expect(countOf(player, item.luck)).toBe(10);
  pass(1000);
  expect(Mgr.uiMgr.GetPanelByType('IncomePanelExt')).toBeFalsy();
  pass(7000);
  const [{ mod, num }] = Mgr.luckydraw.itemList;
  const place = Mgr.luckydraw.wheel!.drawItems.findIndex((one) => one.itemModelId === mod && one.num === num) + 1;
  const slot = wheel[`img${place}` as 'img1'];
  expect([wheel.imgCover.x, wheel.imgCover.y]).toEqual([slot.x, slot.y]);
  expect(Mgr.uiMgr.GetPanelByType('IncomePanelExt')!.visible).toBe(true);
});
