import type { Page } from 'playwright-core';
import { Q_guild } from '../../src/game/data/bean/guilds.ts';
import { Q_item } from '../../src/game/data/bean/items.ts';
import { EnumZoneActiveType as kinds } from '../../src/game/module/majorevents/enumZoneActiveType.ts';
import { patch } from '../../test/patch.ts';
import type { Play } from '../../test/play.page.ts';
import { waitForFrames } from '../../test/play.ts';
import { mapList } from '../../world/content/places.ts';
import { redPacketsOf } from '../../world/features/redpackets.ts';
import { maxHpOf, updateAttributes } from '../../world/ground/attributes.ts';
import { countOf, exchange, money } from '../../world/ground/goods.ts';
import { cellCenter } from '../../world/ground/maps.ts';
import { gearItemId } from '../../world/tables/gear.ts';
import { taxOn } from '../../world/tables/market.ts';
import type { Company } from '../company.page.ts';
import type { Road } from '../road.page.ts';
import {
  accounts,
  answerOptions,
  closeChats,
  expectState,
  guildGetter,
  mapIdOf,
  openChat,
  openGuildWindow,
  openPlayer,
  openRedPacket,
  openWindow,
  reloadPlayer,
  saveScreenshot,
  size,
  tapControl,
  typeText,
  waitForState,
  world,
} from './players.ts';

declare const company: Company;
declare const play: Play;
declare const road: Road;

/** A weapon that this player can't put on yet. The game would put on any other at once. */
const weapon = gearItemId(7, 0, 'role', 2);
const weaponName = Q_item.Get(weapon)!.q_name!;

/** Three players chat, become friends, write to an offline player, share a red packet and compare themselves. */
export async function playMeetingScene(): Promise<void> {
  const [li, bai, su] = await Promise.all([
    openPlayer('li', '李听雨', 24),
    openPlayer('bai', '白露', 26, 2),
    openPlayer('su', '苏晚晴', 31, 2),
  ]);
  await saveScreenshot(li, 'together');

  await tapControl(li, 'ShortcutPanelExt.imgChatBg1');
  await typeText(li, '有人吗？新来的！');
  await tapControl(li, 'ChatPanelExt.btnBiaoqing');
  await saveScreenshot(li, 'faces');
  await tapControl(li, '我的位置');
  await tapControl(li, '发送');
  await saveScreenshot(bai, 'strip');
  await tapControl(bai, '有人吗');
  exchange(world.players.get('bai')!, { give: [{ model: weapon, num: 1 }] });
  await tapControl(bai, 'ChatPanelExt.btnBiaoqing');
  await tapControl(bai, '背包');
  await tapControl(bai, weaponName);
  await saveScreenshot(bai, 'things');
  await tapControl(bai, '发送');
  await tapControl(su, '白露：');
  await tapControl(su, weaponName);
  await saveScreenshot(su, 'fan');
  // Others go on chatting, so the portrait may have moved before the tap.
  do {
    for (const slip of ['EquipTipsPanelExt', 'MenuPanelExt'])
      await su.evaluate((name) => company.closeWindow(name), slip);
    await typeText(bai, '这把扇子有人要吗？');
    await su.waitForTimeout(1500);
    await tapControl(su, '@白露');
    await su.waitForTimeout(1500);
  } while (!(await su.evaluate(() => play.Mgr.uiMgr.GetPanelByType('MenuPanelExt')?.labName.GetString() === '白露')));
  await saveScreenshot(su, 'menu');
  await tapControl(su, '加为好友');
  await closeChats(bai);
  await tapControl(bai, 'ShortcutPanelExt.btnFriend');
  await saveScreenshot(bai, 'asked');
  await tapControl(bai, '同意');
  await su.context().close();

  await tapControl(bai, 'ShortcutPanelExt.btnChat');
  await tapControl(bai, '苏晚晴');
  await typeText(bai, '你的扇子落在我这儿了，竹海见。');
  await saveScreenshot(bai, 'writes-to-who-is-away');
  const back = await openPlayer('su', '苏晚晴', 31, 2);
  await tapControl(back, 'ShortcutPanelExt.btnChat');
  await saveScreenshot(back, 'reads-it');
  await Promise.all([li, bai, back].map(closeChats));

  // From here on red packets aren't closed: one is sent when a player reaches the first place of a ranking.
  answerOptions.isRedPacketScene = true;
  const winner = world.players.get('su')!;
  winner.role!.level = 90;
  updateAttributes(winner);
  await Promise.all([li, bai, back].map(openRedPacket));
  await saveScreenshot(li, 'shares');
  const [packet] = redPacketsOf(world).list;
  const names = packet.taken.filter(({ name }) => ['李听雨', '白露', '苏晚晴'].includes(name));
  const sum = [...packet.rest, ...packet.taken.map(({ num }) => num)].reduce((a, b) => a + b, 0);
  await expectState(li, 'a share for each of the three', () => names.length === 3);
  await expectState(li, 'the whole sum in the shares', () => sum === packet.sum);
  await li.evaluate(() => company.closeWindow('RedPacketInfoExt'));
  answerOptions.isRedPacketScene = false;

  await tapControl(li, 'ShortcutPanelExt.sbtnShousuo');
  await tapControl(li, 'MiniMapPanelExt.btnPaihangbang');
  await saveScreenshot(li, 'ranking');
  await tapControl(li, '苏晚晴');
  await saveScreenshot(li, 'looks-her-up');
  await tapControl(li, '战力对比');
  await saveScreenshot(li, 'compares');
}

/** Scrolls the list of guilds to its end, where the youngest one is. A drag before the page is ready does nothing. */
async function scrollToGuild(page: Page, words: string): Promise<void> {
  const [x, y] = [size.width / 3, size.height * 0.7];
  while (!(await page.evaluate((wanted) => company.findClickPoint(wanted), words))) {
    // The answer to a cue may have closed the window.
    if (!(await page.evaluate(() => company.findClickPoint('GuildPanelExt.btnClose')))) await openGuildWindow(page);
    await page.mouse.move(x, y);
    await page.mouse.down();
    await page.mouse.move(x, y / 4, { steps: 8 });
    await page.mouse.up();
    await waitForFrames(page, 10);
  }
}

/** One player founds a guild and two join; it gains a level, beats its boss, answers its quiz, and expels a member. */
export async function playGuildScene(): Promise<void> {
  const [li, bai, su] = await Promise.all([
    openPlayer('li', '李听雨', 45),
    openPlayer('bai', '白露', 44, 2),
    openPlayer('su', '苏晚晴', 43, 2),
  ]);
  exchange(world.players.get('li')!, { give: [{ model: money.paidGold, num: 500 }] });
  await openGuildWindow(li);
  await tapControl(li, '立即创建');
  await typeText(li, '揽月阁', 'CreateGuildPanelExt.editCue');
  await saveScreenshot(li, 'names-his-guild');
  await tapControl(li, 'CreateGuildPanelExt.btnCreate');
  await waitForState('a guild', guildGetter('li'));

  for (const page of [bai, su]) {
    await openGuildWindow(page);
    await scrollToGuild(page, '听雨.揽月阁');
    await tapControl(page, '听雨.揽月阁');
    await tapControl(page, '申请加入');
  }
  await tapControl(li, 'GuildPanelExt.sbtnChengyuan');
  await tapControl(li, '申请列表');
  await saveScreenshot(li, 'is-asked');
  await tapControl(li, '全部同意');
  for (const account of ['bai', 'su']) await waitForState('a home', guildGetter(account));
  await tapControl(li, 'GuildApplyListExt.btnClose');
  await saveScreenshot(li, 'three-members');
  await saveScreenshot(bai, 'in-the-hall');

  const own = guildGetter('li')()!;
  own.exp = Q_guild.Get(1)!.q_exp;
  await tapControl(li, 'GuildPanelExt.sbtnGuildQizhi');
  await tapControl(li, '升 级');
  await waitForState('the second level', () => own.level === 2);
  await saveScreenshot(li, 'new-colours');

  world.timetable.start(kinds.TYPE_GUILDBOSS, 1800);
  for (const page of [li, bai]) {
    await tapControl(page, 'GuildPanelExt.sbtnGuildBoss');
    await tapControl(page, '进入挑战');
  }
  const boss = () => world.players.get('li')!.line?.monsters.find(({ row }) => row.q_id === own.level + 200);
  await waitForState('the boss', () => boss()?.damageByRole.size === 2);
  await saveScreenshot(li, 'fights');
  boss()!.hp = 1;
  await waitForState('a victory', () => own.beaten);
  await saveScreenshot(bai, 'has-won');

  world.timetable.end(kinds.TYPE_GUILDBOSS);
  world.timetable.start(kinds.TYPE_GUILD, 900);
  await openChat(li);
  await tapControl(li, 'ChatPanelExt.sbtnGuild');
  await li.waitForFunction(() => company.findClickPoint('题：'));
  await saveScreenshot(bai, 'reads-the-question');
  await typeText(li, '1');
  await saveScreenshot(li, 'answers');
  await closeChats(li);

  await openGuildWindow(li);
  await tapControl(li, 'GuildPanelExt.sbtnChengyuan');
  await tapControl(li, '苏晚晴');
  await saveScreenshot(li, 'judges');
  await tapControl(li, '踢出帮派');
  await waitForState('nobody', () => !guildGetter('su')());
  await saveScreenshot(su, 'has-no-guild');
  await tapControl(su, 'GuildPanelExt.btnClose');
  await saveScreenshot(su, 'bears-no-name');
  const back = await reloadPlayer(bai, 'bai', '白露', 44, 2);
  await openGuildWindow(back);
  await saveScreenshot(back, 'is-at-home-after-a-reload');
}

/**
 * A player attacks another and gets a grey name; a typed text survives a lost connection, and private messages a
 * reload.
 */
export async function playDuelScene(): Promise<void> {
  const [li, bai, su] = await Promise.all([
    openPlayer('li', '李听雨', 60),
    openPlayer('bai', '白露', 60, 2),
    openPlayer('su', '苏晚晴', 60, 2),
  ]);
  const field = { map: mapList.court.id, y: cellCenter(38) };
  for (const [i, page] of [li, bai, su].entries())
    await waitForState(`${accounts[i]} at the court`, async () => {
      const player = world.players.get(accounts[i])!;
      if (player.line && mapIdOf(accounts[i]) !== field.map)
        world.changeMap(player, { ...field, x: cellCenter(24 + 3 * i) });
      // Steering stops a quest that would lead the player away.
      await page.keyboard.press('ArrowLeft', { delay: 200 });
      return mapIdOf(accounts[i]) === field.map && page.evaluate(() => road.canMove() && company.isResting());
    });

  // The chat is opened before the fight, since players who are hit as well select the attacker. A tap on a player only
  // selects that player.
  await waitForState('a selected player', async () => {
    const at = await bai.evaluate(() => company.figurePointOf('李听雨'));
    if (at) await bai.mouse.click(at.x, at.y);
    await bai.waitForTimeout(500);
    return bai.evaluate(() => play.Mgr.player.roleHeadPanel?.labName.GetString() === '李听雨');
  });
  await tapControl(bai, 'RoleHeadPanelExt.btnLook');
  await tapControl(bai, 'MenuPanelExt.btnChat');

  await tapControl(su, 'RoleHeadPanelExt.btnPKmode');
  await saveScreenshot(su, 'chooses-whom-to-strike');
  await tapControl(su, 'MoshiMainExt.btnqiehuan1');
  await tapControl(su, 'MoshiMainExt.btnClose');
  const [victim, witness] = ['li', 'bai'].map((account) => world.players.get(account)!.role!);
  await waitForState('a blow', async () => {
    const at = await su.evaluate(() => company.figurePointOf('李听雨'));
    if (at) await su.mouse.click(at.x, at.y);
    return victim.hp < maxHpOf(victim);
  });
  // Restores the HP of both all the time, since the attacker doesn't stop.
  const healing = setInterval(() => {
    for (const role of [victim, witness]) patch(role, { hp: maxHpOf(role) });
  }, 100);
  await saveScreenshot(li, 'is-struck-by-a-grey-name');

  await tapControl(bai, '请输入聊天内容');
  await bai.keyboard.type('快走，我来挡她！');
  world.players.get('bai')!.peer.drop();
  // A text that is sent before the client notices the loss is lost.
  await bai.waitForFunction(() => play.Mgr.msgMgr.state === 'comingBack');
  await bai.keyboard.press('Enter');
  await saveScreenshot(bai, 'keeps-her-words');
  await waitForState('her words', async () => {
    await bai.keyboard.press('Enter');
    return li.evaluate(() => play.Mgr.chat.unreadMark.count > 0);
  });
  // Changes the attacker's mode back. Otherwise this player would attack the others, also in the next scene.
  for (const button of ['RoleHeadPanelExt.btnPKmode', 'MoshiMainExt.btnqiehuan11', 'MoshiMainExt.btnClose'])
    await tapControl(su, button);
  clearInterval(healing);
  await li.context().close();
  const back = await openPlayer('li', '李听雨', 60);
  await tapControl(back, 'ShortcutPanelExt.btnChat');
  await back.waitForFunction(() => company.findClickPoint('快走，我来挡她！'));
  await saveScreenshot(back, 'finds-them-after-a-reload');
}

const enterPrice = async (page: Page, digits: string) => {
  await tapControl(page, 'TanweiShangjiaExt._priceField');
  for (const digit of digits) await tapControl(page, `JianpanMainExt.btn${digit}`);
  await tapControl(page, 'JianpanMainExt.btnOK');
};

/**
 * A player sells a sword at the market, and another looks for one. The second time the seller is offline, and is paid
 * by mail.
 */
export async function playMarketScene(): Promise<void> {
  const [li, bai] = await Promise.all([openPlayer('li', '李听雨', 45), openPlayer('bai', '白露', 44, 2)]);
  const blade = gearItemId(5, 0);
  const bladeName = Q_item.Get(blade)!.q_name!;
  const seller = () => world.players.get('bai');
  const has = (account: string, model: number) => countOf(world.players.get(account)!, model);
  exchange(world.players.get('li')!, { give: [{ model: money.freeGold, num: 2000 }] });
  exchange(seller()!, { give: [{ model: blade, num: 2, isBound: false }] });

  for (const [i, price] of ['345', '346'].entries()) {
    await openWindow(bai, 'TanweiPanelExt');
    await tapControl(bai, 'TanweiPanelExt.btnWuping');
    await tapControl(bai, bladeName);
    if (!i) await saveScreenshot(bai, 'has-a-blade-to-sell');
    await tapControl(bai, '上架');
    await enterPrice(bai, price);
    if (!i) await saveScreenshot(bai, 'names-her-price');
    await tapControl(bai, 'TanweiShangjiaExt.btnShangjia');
    await bai.waitForFunction((words) => company.findClickPoint(words), price);
    await saveScreenshot(bai, 'offers-it');
    const before = has('bai', money.freeGold);
    if (i) await bai.context().close();

    await openWindow(li, 'TanweiPanelExt');
    await tapControl(li, '武器');
    await saveScreenshot(li, 'looks-for-one');
    await tapControl(li, price);
    await saveScreenshot(li, 'has-found-hers');
    await tapControl(li, '购买');
    await waitForState('a blade', () => has('li', blade) > i);
    if (i) continue;
    const payment = Number(price) - taxOn(Number(price), world.vipLevelOf(seller()!.role!));
    await expectState(bai, 'the price without the tax', () => has('bai', money.freeGold) - before >= payment);
    await tapControl(bai, 'TanweiPanelExt.btnJilu');
    await saveScreenshot(bai, 'reads-who-bought-it');
    await tapControl(bai, 'TanweiPanelExt.btnClose');
  }
  const back = await openPlayer('bai', '白露', 44, 2);
  await tapControl(back, 'ShortcutPanelExt.btnEmail');
  await saveScreenshot(back, 'is-paid-by-mail');
}
