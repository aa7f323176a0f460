import type { Page } from 'playwright-core';
import { Q_boss_world } from '../../src/game/data/bean/battles.ts';
import { Q_monster } from '../../src/game/data/bean/monsters.ts';
import { EnumZoneActiveType as kinds } from '../../src/game/module/majorevents/enumZoneActiveType.ts';
import type { Play } from '../../test/play.page.ts';
import { mapList } from '../../world/content/places.ts';
import { cityHolders } from '../../world/features/cityWars.ts';
import { createGuild, joinGuild } from '../../world/features/guilds/guilds.ts';
import { maxHpOf } from '../../world/ground/attributes.ts';
import { dealDamage } from '../../world/ground/combat.ts';
import { cities } from '../../world/tables/cityWars.ts';
import type { Company } from '../company.page.ts';
import type { Road } from '../road.page.ts';
import {
  accounts,
  answerOptions,
  expectState,
  foldButtonRow,
  guildGetter,
  mapIdOf,
  maxWaitMs,
  openGuildWindow,
  openPlayer,
  openWindow,
  reloadPlayer,
  repeatAfterMs,
  saveScreenshot,
  tapControl,
  waitForState,
  world,
} from './players.ts';

declare const company: Company;
declare const play: Play;
declare const road: Road;

/** Two players take a city for their guild in the city war, and a third attacks them. */
export async function playCityWarScene(): Promise<void> {
  const [li, bai, su] = await Promise.all([
    openPlayer('li', '李听雨', 60),
    openPlayer('bai', '白露', 60, 2),
    openPlayer('su', '苏晚晴', 60, 2),
  ]);
  const own = guildGetter('li')() ?? createGuild(world.players.get('li')!, '揽月阁');
  if (!guildGetter('bai')()) joinGuild(world.players.get('bai')!.role!, own);
  if (!guildGetter('su')()) createGuild(world.players.get('su')!, '四海盟');
  // Opens the guild window once for each player before the war begins.
  for (const page of [li, bai, su]) {
    await openGuildWindow(page);
    await tapControl(page, 'GuildPanelExt.btnClose');
  }
  world.timetable.start(kinds.TYPE_KINGGUID, 1800);
  const joinCityWar = async (page: Page) => {
    await openWindow(page, 'RazezPanelExt');
    await tapControl(page, 'RazezPanelExt.sbtnBanghui');
    await tapControl(page, '青龙');
    if (page === li) await saveScreenshot(li, 'chooses-a-city');
    await tapControl(page, '进入战场');
  };
  await joinCityWar(li);
  const flag = () => world.players.get('li')!.line?.monsters.find(({ row }) => row.q_id === cities[0].flag);
  await waitForState('the flag', () => flag()?.damageByRole.size);
  await saveScreenshot(li, 'strikes-its-flag');
  flag()!.hp = 1;
  await li.waitForFunction(() => company.findClickPoint('青龙城[听雨.揽月阁]'));
  await saveScreenshot(li, 'holds-it');
  const { line } = world.players.get('li')!;
  const isHurt = () => [...line!.players].some(({ role }) => role!.hp < maxHpOf(role!));
  for (const page of [bai, su]) await joinCityWar(page);
  await waitForState('a blow among rivals', () => line!.players.size > 2 && isHurt());
  await saveScreenshot(su, 'comes-against-them');
  const back = await reloadPlayer(bai, 'bai', '白露', 60, 2);
  await saveScreenshot(back, 'defends-it-after-a-reload');
  await expectState(back, 'the same map after a reload', () => mapIdOf('bai') === line!.map.q_map_id);
  world.skipTime(180_000);
  await waitForState('raiders', () => line!.players.size > 3);
  await saveScreenshot(li, 'defends-it');
  world.timetable.end(kinds.TYPE_KINGGUID);
  await expectState(li, 'the city in the hands of its defenders', () => cityHolders(world).guilds[0] === own.id);
}

/** A player breaks the gate of the royal city, takes the seal and keeps it. */
export async function playRoyalWarScene(): Promise<void> {
  const li = await openPlayer('li', '李听雨', 60);
  if (!guildGetter('li')()) createGuild(world.players.get('li')!, '揽月阁');
  await openGuildWindow(li);
  await tapControl(li, 'GuildPanelExt.btnClose');
  world.timetable.start(kinds.TYPE_KINGNEUTRAL, 1800);
  await li.evaluate(() => company.openWindow('RazezPanelExt'));
  await tapControl(li, 'RazezPanelExt.sbtnBanghui');
  await tapControl(li, '进入战场');
  const gate = () => [...(world.players.get('li')!.line?.monsters ?? [])].find(({ damageByRole }) => damageByRole.size);
  await waitForState('the gate', gate);
  await saveScreenshot(li, 'breaks-the-gate');
  gate()!.hp = 1;
  await waitForState('the court', () => mapIdOf('li') === mapList.throneCourt.id);
  // Repeats the tap, since a player who is still falling onto the map can't walk.
  do {
    await tapControl(li, '玉玺位置');
    await li.waitForTimeout(3000);
  } while (!(await li.evaluate(() => play.Mgr.kingneutral.battleInfo?.npcOwnName)));
  await saveScreenshot(li, 'has-the-seal');
  const hero = world.players.get('li')!.role!;
  // Restores the player's HP all the time, since the attackers would win within moments.
  for (let seconds = 0; seconds < 600; seconds += 5) {
    hero.hp = maxHpOf(hero);
    world.skipTime(5000);
    if (seconds === 180) await saveScreenshot(li, 'defends-it');
  }
  await waitForState('the end', () => !world.timetable.isOn(kinds.TYPE_KINGNEUTRAL));
  await saveScreenshot(li, 'has-won');
  await li.evaluate(() => company.openWindow('RazezPanelExt'));
  await tapControl(li, 'RazezPanelExt.sbtnBanghui');
  await saveScreenshot(li, 'is-lord-of-the-city');
}

const tigerLair = 3003;

/** Three players follow a boss, are called when it respawns, beat it together and roll for its treasure. */
export async function playBossScene(): Promise<void> {
  const three = await Promise.all([
    openPlayer('li', '李听雨', 36),
    openPlayer('bai', '白露', 35, 2),
    openPlayer('su', '苏晚晴', 34, 2),
  ]);
  const [li, bai, su] = three;
  const row = Q_boss_world.GetList().find(({ q_appear_map }) => q_appear_map === tigerLair)!;
  const tiger = world.linesOf(tigerLair)[0].monsters.find((monster) => monster.row.q_id === row.q_boss_id)!;
  const { q_name: name } = tiger.row;
  // The wheel of bosses can only be turned to a neighbouring boss, so the boss before this one is tapped first.
  const before = Q_monster.Get(row.q_boss_id - 1)!.q_name;
  const respawnBoss = () => world.skipTime(tiger.row.q_revive_time * 1000);
  // Restores the boss's HP, so that the boss is still alive when the last player arrives.
  const restoreBossHp = () => tiger.line?.setMonsterHp(tiger, tiger.maxHp);
  dealDamage(tiger, world.players.get('li')!, tiger.maxHp);

  const followBoss = async (page: Page) => {
    await openWindow(page, 'WorldBossPanelExt');
    for (const next of [before, name]) await tapControl(page, next!);
    await tapControl(page, 'WorldBossPanelExt.page.sbtnGouxuan');
  };
  for (const page of three) {
    // Answering a cue may close the window, so it is opened again.
    page.setDefaultTimeout(repeatAfterMs);
    await waitForState('a follower', async () => {
      await followBoss(page).catch(() => {});
      return page.evaluate((id) => company.isFollowingBoss(id), row.q_boss_id);
    });
    page.setDefaultTimeout(maxWaitMs);
    if (page === li) await saveScreenshot(li, 'follows-the-tiger');
    await page.evaluate(() => company.closeWindow('WorldBossPanelExt'));
  }
  // The first player is still opening a chest from the last scene.
  await li.waitForTimeout(8000);
  answerOptions.unansweredPage = li;
  respawnBoss();
  await waitForState('a call', async () => {
    await foldButtonRow(li);
    const question = await li.evaluate(() => road.answerButton());
    if (question?.name === 'GuildBossMarkExt') return true;
    // Answers any other dialog, such as the one about the last boss's chest.
    if (question) await li.mouse.click(question.x, question.y);
    return false;
  });
  await saveScreenshot(li, 'is-called');
  answerOptions.unansweredPage = null;
  for (const [i, page] of three.entries()) {
    let called = Date.now();
    await waitForState(`${accounts[i]} in the lair`, async () => {
      await foldButtonRow(page);
      // The boss's cue waits until the player has closed that of an improvement.
      const otherCue = await page.evaluate(() => company.findClickPoint('BecomeStrongerMarkExt.btnClose'));
      if (otherCue) await page.mouse.click(otherCue.x, otherCue.y);
      // A cue that isn't tapped closes, so the boss has to respawn for the next one.
      if (Date.now() - called > repeatAfterMs) {
        called = Date.now();
        dealDamage(tiger, world.players.get('li')!, tiger.hp);
        respawnBoss();
      }
      restoreBossHp();
      return mapIdOf(accounts[i]) === tigerLair;
    });
  }

  await waitForState('three who strike', () => {
    restoreBossHp();
    return tiger.damageByRole.size === 3;
  });
  await saveScreenshot(li, 'strikes');
  await saveScreenshot(bai, 'strikes-too');
  tiger.line!.setMonsterHp(tiger, Math.ceil(tiger.maxHp / 2));
  await tapControl(su, 'TaskTrackPanelExt.sbtnTeam');
  await saveScreenshot(su, 'reads-her-share');
  tiger.line!.setMonsterHp(tiger, 1);
  await Promise.all(
    three.map((page) => page.waitForFunction(() => company.findClickPoint('BossRollPanelExt.btnRoll'))),
  );
  await saveScreenshot(li, 'what-it-leaves');
  await tapControl(li, 'BossRollPanelExt.btnRoll');
  await tapControl(bai, 'BossRollPanelExt.btnRoll');
  await saveScreenshot(li, 'has-thrown');
  await saveScreenshot(su, 'let-it-pass');

  respawnBoss();
  await waitForState('the next hunt', () => tiger.damageByRole.size > 1);
  await saveScreenshot(li, 'hunts-again');
}
