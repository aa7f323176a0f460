import type { Page } from 'playwright-core';
import type { Play } from '../../test/play.page.ts';
import { logIn, waitForLanding } from '../../test/play.ts';
import { mapList } from '../../world/content/places.ts';
import { teamOf } from '../../world/features/team/team.ts';
import { dealDamage } from '../../world/ground/combat.ts';
import { distance } from '../../world/ground/maps.ts';
import type { Player } from '../../world/ground/player.ts';
import type { Company } from '../company.page.ts';
import type { Road } from '../road.page.ts';
import {
  accounts,
  closeChats,
  expectState,
  game,
  mapIdOf,
  openChat,
  openPlayer,
  reloadPlayer,
  saveScreenshot,
  tapControl,
  typeText,
  waitForState,
  world,
} from './players.ts';

declare const company: Company;
declare const play: Play;
declare const road: Road;

/** Followers fight at most this far from the captain. */
const maxDistancePx = 700;
/** Longer than a player stands idle before following the captain. */
const idleWaitMs = 25_000;
/** The id of an advancement dungeon, which players enter alone. */
const soloDungeon = 13001;

/** A player founds a team and announces it; two join by the link. */
async function foundTeam(li: Page, followers: readonly Page[]): Promise<void> {
  await tapControl(li, 'TaskTrackPanelExt.sbtnTeam');
  // Repeats the tap, since answering a cue closes the window again.
  do {
    await tapControl(li, 'TaskTrackPanelExt.labTeamDes');
    await li.waitForTimeout(2000);
  } while (!(await li.evaluate(() => company.findClickPoint('创建队伍'))));
  await tapControl(li, '创建队伍');
  await tapControl(li, '喊话');
  await tapControl(li, '世界频道');
  for (const page of followers) {
    await openChat(page);
    await tapControl(page, '[申请入队]');
    await closeChats(page);
  }
  await tapControl(li, 'TeamPanelExt.sbtnApply');
  await saveScreenshot(li, 'has-company');
  for (const size of [2, 3]) {
    await tapControl(li, '同意');
    await waitForState(`a team of ${size}`, () => teamSize() === size);
  }
  await tapControl(li, 'TeamPanelExt.sbtnTeam');
  await saveScreenshot(li, 'leads-three');
  await tapControl(li, 'TeamPanelExt.btnClose');
}

const teamSize = () => teamOf(world.players.get('li')!)?.members.length;

/** True if the player follows the captain within `maxDistancePx`, with auto-fight on. */
async function isBesideCaptain(page: Page, account: string): Promise<boolean> {
  const [captain, player] = [world.players.get('li'), world.players.get(account)];
  if (!player?.line || player.line !== captain?.line) return false;
  const isNear = distance(player.positionAt(world.now), captain.positionAt(world.now)) < maxDistancePx;
  return isNear && page.evaluate(() => road.canMove() && play.Mgr.team.followState && play.Mgr.player.isAutoFight);
}

const isFollowing = (page: Page) => page.evaluate(() => play.Mgr.team.followState);

/** Kills a player, and waits until the player has revived. The page answers the revival dialog by itself. */
async function beat(account: string): Promise<void> {
  const { role, line } = world.players.get(account)!;
  dealDamage(world.players.get(account)!, line!.monsters[0], role!.hp);
  await waitForState(`${account} revived`, () => role!.hp > 0);
}

/** Plays an escort until a control is visible, and taps it. Robbers on the way have to be beaten first. */
async function escortUntil(page: Page, account: string, control: string): Promise<void> {
  await waitForState(control, async () => {
    const { line, role } = world.players.get(account)!;
    const isAttacked = !!line?.monsters.some(({ victim }) => victim === role);
    const isVisible = await page.evaluate((wanted) => company.findClickPoint(wanted), control);
    if (isVisible && !isAttacked) return true;
    // The dialog of the NPC would cover the button of auto-fight.
    if (isVisible) await page.evaluate((name) => company.closeWindow(name), control.split('.')[0]);
    const button = await page.evaluate((fights) => {
      const { isAutoFight } = play.Mgr.player;
      if (fights) return !isAutoFight && company.findClickPoint('ShortcutPanelExt.btnGuaji');
      const isWalking = !isAutoFight && play.Mgr.mainPlayer?.IsMoving();
      return !isWalking && company.findClickPoint('HusongTimeCueExt.btnHusong');
    }, isAttacked);
    if (button) await page.mouse.click(button.x, button.y);
    await page.waitForTimeout(2000);
    return false;
  });
  await tapControl(page, control);
}

/**
 * A captain and two followers play for an evening. After each interruption both followers must be beside the captain
 * again. Only an escort ends following, until the player has been idle for a while.
 */
export async function playTeamScene(): Promise<void> {
  const three = await Promise.all([
    openPlayer('li', '李听雨', 45),
    openPlayer('bai', '白露', 44, 2),
    openPlayer('su', '苏晚晴', 43, 2),
  ]);
  const [li, bai, su] = three;
  await foundTeam(li, [bai, su]);
  for (const page of [bai, su]) await tapControl(page, '跟随');

  const followers = [
    [bai, 'bai'],
    [su, 'su'],
  ] as const;
  const expectBesideCaptain = async (what: string) => {
    for (const [page, account] of followers)
      await expectState(page, `${account} beside the captain: ${what}`, () => isBesideCaptain(page, account));
    await saveScreenshot(bai, what);
  };
  for (const map of [mapList.bamboo.id, mapList.snow.id]) {
    await li.evaluate((to) => company.walkTo(to), map);
    await waitForState(`the captain on ${map}`, () => mapIdOf('li') === map);
    await expectBesideCaptain(`on-${map}`);
  }
  await tapControl(li, 'ShortcutPanelExt.btnGuaji');
  const hasAttacked = ({ role, line }: Player) =>
    [...line!.monsters].some(({ damageByRole }) => damageByRole.has(role!));
  for (const [i, page] of three.entries())
    await expectState(page, `${accounts[i]} attacks`, () => hasAttacked(world.players.get(accounts[i])!));

  await openChat(li);
  await tapControl(li, 'ChatPanelExt.sbtnTeam');
  await typeText(li, '都跟上了吗？');
  await saveScreenshot(su, 'reads-the-message');
  await closeChats(li);

  await beat('bai');
  await expectBesideCaptain('after-a-defeat');
  await bai.reload();
  await logIn(bai, 'bai');
  await waitForLanding(bai);
  // Auto-fight goes on after a login, so the player isn’t idle, and doesn’t follow without a tap.
  await tapControl(bai, '跟随');
  await expectBesideCaptain('after-a-reload');
  for (const account of ['su', 'li']) {
    const lostPeer = world.players.get(account)!.peer;
    lostPeer.drop();
    await waitForState(`${account} online again`, () => {
      const player = world.players.get(account);
      return player?.line && player.peer !== lostPeer;
    });
    await expectBesideCaptain(`after-${account}-lost-the-connection`);
  }
  await expectState(li, 'the captain fights on', () => li.evaluate(() => play.Mgr.player.isAutoFight));

  // The captain enters a dungeon for one player: the followers must wait where they are.
  const map = mapIdOf('li');
  const run = () => world.runs.of(world.players.get('li')!.role!);
  await li.evaluate((id) => play.Mgr.zone.SendReqZoneEnterToGameMessage(id), soloDungeon);
  await waitForState('the captain in his dungeon', run);
  await bai.waitForTimeout(idleWaitMs);
  for (const [page, account] of followers)
    await expectState(page, `${account} waits`, async () => mapIdOf(account) === map && (await isFollowing(page)));
  await saveScreenshot(bai, 'waits-for-the-captain');
  await tapControl(li, 'MiniMapPanelExt.btnOut');
  await waitForState('the captain outside', () => !run());
  await expectBesideCaptain('after-the-captains-dungeon');

  // Kills the captain, who revives in town: the followers must go there.
  await beat('li');
  await expectBesideCaptain('after-the-captains-defeat');

  await bai.evaluate(() => play.Mgr.convoy.FlyNpc());
  await tapControl(bai, 'HuSongPanelExt.btnHuSong');
  await expectState(bai, 'an escort ends following', async () => !(await isFollowing(bai)));
  await escortUntil(bai, 'bai', 'HuSongCuePanelExt.btnHuSong');
  await saveScreenshot(bai, 'escorts');
  await escortUntil(bai, 'bai', 'HuSongResultExt.btnCancel');
  await expectBesideCaptain('after-an-escort');

  await tapControl(su, '退队');
  await waitForState('two', () => teamSize() === 2);
  await tapControl(li, 'TaskTrackPanelExt.sbtnTeam');
  await tapControl(li, '解散队伍');
  await waitForState('the end', () => !teamSize());
  await saveScreenshot(bai, 'is-alone-again');
}

/** Three players meet in the lobby of a team dungeon, go on after lost connections, win, and start again. */
export async function playLobbyScene(): Promise<void> {
  const [li, bai, su] = await Promise.all([
    openPlayer('li', '李听雨', 44),
    openPlayer('bai', '白露', 44, 2),
    openPlayer('su', '苏晚晴', 43, 2),
  ]);
  const run = () => world.runs.of(world.players.get('li')!.role!);
  // The window of the first recharge, which opens at each start, would cover the lobby.
  for (const page of [li, bai, su]) {
    await page.evaluate(() => play.Mgr.dailyactivity.groupsToOffer.clear());
    await page.waitForFunction(() => !road.answerButton());
  }
  await li.evaluate(() => company.openLobby());
  await tapControl(li, '创建');
  // Only invited players may join, so that no stranger takes a place.
  await tapControl(li, '只许受邀者加入');
  await tapControl(li, '满员自动出发');
  for (const [page, name] of [
    [bai, '白露'],
    [su, '苏晚晴'],
  ] as const) {
    await tapControl(li, '邀请同伴');
    await li.waitForFunction((words) => company.findClickPoint(words), name);
    await saveScreenshot(li, 'invites');
    await tapControl(li, `${name}.btnYaoqing`);
    await tapControl(li, 'YaoqingMainExt.btnClose');
    await saveScreenshot(page, 'is-asked');
    await tapControl(page, 'YaoqingCueExt.btnYes');
  }
  await saveScreenshot(li, 'three-before-the-gate');
  await saveScreenshot(su, 'waits');
  await tapControl(li, '出发');
  await waitForState('all three inside', () => run()?.line.players.size === 3);
  await saveScreenshot(bai, 'goes-in');
  await waitForState('a fight', () => [...run()!.line.monsters].some(({ damageByRole }) => damageByRole.size > 1));
  await saveScreenshot(li, 'fights');
  const first = run()!;
  const areInside = () => first.line.players.size === 3;
  game.world.game.battle.dropAllPeers();
  await waitForState('nobody inside', () => !first.line.players.size);
  await saveScreenshot(li, 'is-dropped');
  await waitForState('all three inside again', areInside);
  world.players.get('bai')!.peer.drop();
  await waitForState('two inside', () => !areInside());
  await waitForState('the third inside again', areInside);
  await saveScreenshot(bai, 'is-back-in-the-fight');
  // Restores the monsters' HP, so that the fight isn't over before the third player is back.
  const waiting = setInterval(() => {
    for (const monster of first.line.monsters) if (monster.hp) monster.hp = monster.maxHp;
  }, 100);
  const back = await reloadPlayer(su, 'su', '苏晚晴', 43, 2);
  await waitForState('she inside again', areInside);
  clearInterval(waiting);
  await saveScreenshot(back, 'fights-on-after-a-reload');
  // Lowers the HP of attacked monsters to 1, so that the next hit kills them.
  await waitForState('a victory', () => {
    for (const monster of first.line.monsters) if (monster.damageByRole.size) monster.hp = Math.min(monster.hp, 1);
    return first.state === 'won';
  });
  await Promise.all(
    [li, bai, back].map(async (page, i) => {
      await page.waitForFunction(() => company.findClickPoint('FubenWinExt.btnOk'));
      await saveScreenshot(page, `${accounts[i]}-has-won`);
    }),
  );
  // The captain's window starts the next run by itself.
  await waitForState('the next fight', () => run() !== first && run()?.line.players.size === 3);
  await saveScreenshot(back, 'goes-again');
}
