import { expect, test } from 'vitest';
import { Q_achievement } from '#game/data/bean/achievements';
import { Q_title } from '#game/data/bean/appearance';
import { Mgr } from '#game/main/mgr';
import type { AchievementSelExt } from '#game/module/achievement/achievementSelExt';
import { titleStateOf } from '../world/features/titles.ts';
import { goodsOf, money, parseGoods } from '../world/ground/goods.ts';
import { mailbox } from '../world/ground/mail.ts';
import { titleId } from '../world/tables/titles.ts';
import { Press, testGame, waitForCue } from './game.ts';
import { textsOn } from './screenTexts.ts';

const firstOfChapter = 100;
const titlesAchievement = 111;

test('an achievement opens a strip, pays its reward once, and the red dots follow', async () => {
  const { player, world, pass } = await testGame({ level: 20 });
  const { achievement } = Mgr;
  const kills = Q_achievement.GetList().find(({ q_name }) => q_name === '小试牛刀')!;
  for (let i = 0; i < kills.q_value; i++) world.deeds.emit(player, 'kill', 1001, 1);
  waitForCue({ pass }, 'AchievementFrameExt');
  const strip = Mgr.uiMgr.GetPanelByType('AchievementFrameExt')!;
  expect([strip.showId, achievement.CheckCanGetRaward(kills.q_id)]).toEqual([kills.q_id, true]);
  Press(strip);
  pass(400);
  const panel = Mgr.uiMgr.GetPanelByType('AchievementPanelExt')!;
  const [, chapter] = panel.buttonList;
  expect(panel.GetAchievementIDArr(chapter)).toContain(kills.q_id);
  const more = Q_achievement.GetList().find(({ q_name }) => q_name === '千人斩')!;
  panel.ShowPanelById(more.q_id);
  pass(100);
  world.deeds.emit(player, 'kill', 1001, 1);
  pass(200);
  expect([...textsOn(panel).values()].join()).toContain(`(${kills.q_value + 1}/${more.q_value})`);
  const before = goodsOf(player).purse[money.freeGold] ?? 0;
  achievement.SendReqSendGetAchievementAwardMessage(kills.q_id);
  achievement.SendReqSendGetAchievementAwardMessage(kills.q_id);
  achievement.SendReqSendGetAchievementAwardMessage(titlesAchievement);
  achievement.SendReqSendGetAchievementAwardMessage(1);
  achievement.SendReqSendGetAchievementAwardMessage(-7);
  pass(200);
  expect(goodsOf(player).purse[money.freeGold]).toBe(before + parseGoods(kills.q_reward)[0].num);
  expect([achievement.CheckCanGetRaward(kills.q_id), achievement.allAchievementTypeNowPoint]).toEqual([false, 10]);
});

test('an achievement that was reached can still be claimed after its count has fallen', async () => {
  const { player, pass } = await testGame({ level: 20 });
  const titles = Q_achievement.Get(titlesAchievement)!;
  titleStateOf(player).owned.push(1, 2);
  pass(6000);
  titleStateOf(player).owned.length = 0;
  pass(6000);
  expect(Mgr.achievement.CheckCanGetRaward(titlesAchievement)).toBe(true);
  const before = goodsOf(player).purse[money.freeGold] ?? 0;
  Mgr.achievement.SendReqSendGetAchievementAwardMessage(titlesAchievement);
  pass(200);
  expect(goodsOf(player).purse[money.freeGold]).toBe(before + parseGoods(titles.q_reward)[0].num);
});

test('completing a chapter brings a title, and so do enough points of all chapters', async () => {
  const claimed = Array.from({ length: 11 }, (_, i) => firstOfChapter + i);
  const { player, pass } = await testGame({
    level: 20,
    kept: { achievements: { claimed, reached: [], done: {} } },
  });
  expect(Q_achievement.Get(titlesAchievement)!.q_introduce).toBe('拥有2个称号');
  titleStateOf(player).owned.push(1, 2);
  pass(6000);
  Mgr.achievement.SendReqSendGetAchievementAwardMessage(titlesAchievement);
  pass(200);
  expect(titleStateOf(player).owned).toEqual(expect.arrayContaining(['初生之犊', '小有名气'].map(titleId)));
  expect(mailbox(player).letters.map(({ title }) => title)).toContain('小有名气');
  // The link to all titles opens the page of the title that is meant, not of those the player has.
  const page = Mgr.uiMgr.ShowPanelByType('AchievementPanelExt').openPage as AchievementSelExt;
  pass(100);
  Press(page.labCue11);
  expect(Mgr.uiMgr.GetPanelByType('ChengHaoPanelExt')!.index).toBe(Q_title.Get(titleId('江湖传说'))!.q_subfield);
});
