import { Long } from '../../src/engine/net/long.ts';
import { Q_item } from '../../src/game/data/bean/items.ts';
import { Q_lucky_draw, Q_lucky_draw_total } from '../../src/game/data/bean/lotteries.ts';
import { BriefItemInfo, TempItemInfo } from '../../src/game/module/backpack/backpackMessages.ts';
import {
  DrawRecordInfo,
  ResLuckyDrawResultGameToClientMessage,
} from '../../src/game/module/luckydraw/luckydrawMessages.ts';
import { type Amount, countOf, type Exchange, parseGoods } from './goods.ts';
import { kept, roleOf, shared, type Who } from './kept.ts';
import { reward, sentByMailNotice } from './mail.ts';
import { showMarqueeToAll } from './marquee.ts';
import type { Player } from './player.ts';
import { addRandomAttributes } from './randomAttributes.ts';
import { refuse } from './refusal.ts';
import { rng } from './rng.ts';
import type { Role } from './role.ts';

/** The handler of one kind of draw. */
export interface DrawHandler {
  sendDrawInfo(player: Player): void;
  handleDraw(player: Player, num: number): void;
}

/** By the numbers of `Q_lucky_draw_total`; each feature adds its own. */
export const drawHandlers = new Map<number, DrawHandler>();

/** One drawn prize. */
export interface Prize {
  amount: Amount;
  /** It is announced to everybody. */
  isRare: boolean;
}

/** From this `q_notice` on, a prize is announced to everybody. */
const minRareNotice = 1;
const maxDrawsAtOnce = 500;

/** One prize for each draw, by the prizes' weights. Those that aren't useful can't be drawn. */
export function drawRandomPrizes(
  kind: number,
  { level, job }: Role,
  times: number,
  isUseful: (model: number) => boolean = () => true,
): Prize[] {
  if (times > maxDrawsAtOnce) refuse('没有这种寻宝');
  const prizes = Q_lucky_draw.GetList().filter(
    ({ q_type, q_level_min, q_level_max, q_item_set }) =>
      q_type === kind &&
      level >= q_level_min &&
      level <= q_level_max &&
      parseGoods(q_item_set, job).every(({ model }) => isUseful(model)),
  );
  const totalWeight = prizes.reduce((sum, { q_rate }) => sum + q_rate, 0);
  if (!totalWeight) refuse('宝藏尚未开启');
  return Array.from({ length: times }, () => {
    let roll = rng.random() * totalWeight;
    const prize = prizes.find(({ q_rate }) => (roll -= q_rate) < 0) ?? prizes[0];
    return {
      amount: addRandomAttributes(parseGoods(prize.q_item_set, job)[0]),
      isRare: prize.q_notice >= minRareNotice,
    };
  });
}

/** What the draws cost: cards, and gold for those that are missing. */
export function priceOfDraws(who: Who, kind: number, times: number): Exchange {
  const row = Q_lucky_draw_total.Get(kind);
  const cards: [times: number, model: number, num: number][] = JSON.parse(row?.q_item || '[]');
  const [, model, num] = cards.find(([offered]) => offered === times) ?? refuse('没有这种寻宝');
  const [[, , price]]: [number, number, number][] = JSON.parse(row!.q_currency_cost!);
  const held = Math.min(num, countOf(who, model));
  return { take: [{ model, num: held }], gold: price * (num - held) };
}

interface DrawRecord extends Prize {
  role: number;
  name: string;
  /** In seconds since 1970. */
  time: number;
}

/** How many rare prizes stay in a list, and how many common ones. */
const maxRecords = 30;
const recordsOfAll = shared('luck', () => ({ kinds: {} as Record<number, DrawRecord[]> }));
const recordsOfRole = kept('luck', () => ({ kinds: {} as Record<number, DrawRecord[]> }));

/** Puts the new records first. Rare and common ones are counted apart, so that common ones don't push out the rare. */
function addRecords(kinds: Record<number, DrawRecord[]>, kind: number, newRecords: readonly DrawRecord[]): void {
  const left = { rare: maxRecords, common: maxRecords };
  kinds[kind] = [...newRecords, ...(kinds[kind] ?? [])].filter(({ isRare }) => left[isRare ? 'rare' : 'common']-- > 0);
}

/** Fills a list without rare prizes with invented ones of residents. */
export function addResidentRecords(kind: number, residents: readonly Role[]): void {
  const [first] = residents;
  const { kinds } = recordsOfAll(first.world);
  if (kinds[kind]?.some(({ isRare }) => isRare)) return;
  const now = Math.floor(first.world.date / 1000);
  const inventedRecords = residents.slice(kind, kind + 8).map((role, i) => {
    const prizes = drawRandomPrizes(kind, role, 500);
    const prize = prizes.find(({ isRare }) => isRare) ?? prizes[0];
    return { ...prize, isRare: true, role: role.id, name: role.name, time: now - 2500 * (i + 1) };
  });
  kinds[kind] = [...(kinds[kind] ?? []), ...inventedRecords];
}

/** Records the prizes, and announces the rare ones after `shownAfterMs` ms, when the player has seen them. */
export function recordPrizes(role: Role, kind: number, prizes: readonly Prize[], shownAfterMs = 0): void {
  const { world, id, name } = role;
  const time = Math.floor(world.date / 1000);
  const records = prizes.map((prize) => ({ ...prize, role: id, name, time }));
  const rare = records.filter(({ isRare }) => isRare);
  addRecords(recordsOfRole(role).kinds, kind, records);
  addRecords(recordsOfAll(world).kinds, kind, records);
  const { q_name } = Q_lucky_draw_total.Get(kind)!;
  const announceRarePrizes = () => {
    // Fifty draws may have the same prize several times.
    for (const model of new Set(rare.map(({ amount }) => amount.model)))
      showMarqueeToAll(world, `${name}在${q_name}中得到了${Q_item.Get(model)!.q_name}，羡煞旁人！`);
  };
  if (shownAfterMs && rare.length) world.after(null, shownAfterMs, announceRarePrizes);
  else announceRarePrizes();
}

/** What a draw has brought, for its screen to show. */
export const drawResultMessage = (
  luckyDrawType: number,
  prizes: readonly Prize[],
): ResLuckyDrawResultGameToClientMessage =>
  new ResLuckyDrawResultGameToClientMessage({
    luckyDrawType,
    items: prizes.map(
      ({ amount: { model, num } }) => new TempItemInfo({ itemId: new Long(0), mod: model, num, isbind: 1 }),
    ),
  });

/** Gives the prizes first, then shows them. What doesn't fit into the bag comes by mail. */
export function givePrizes(player: Player, kind: number, prizes: readonly Prize[], shownAfterMs = 0): void {
  const { q_name } = Q_lucky_draw_total.Get(kind)!;
  const isInBag = reward(
    player,
    prizes.map(({ amount }) => ({ ...amount, isBound: true })),
    q_name!,
  );
  if (!isInBag) player.role!.world.after(player, shownAfterMs, () => player.showNotice(sentByMailNotice));
  recordPrizes(player.role!, kind, prizes, shownAfterMs);
  player.send(drawResultMessage(kind, prizes));
}

const minDrawPauseMs = 500;
const lastDrawAt = new WeakMap<Player, Map<number, number>>();

/** Refuses a draw right after another of the same kind: the player has tapped twice. */
export function refuseDoubleTap(player: Player, kind: number): void {
  const draws = lastDrawAt.get(player) ?? new Map<number, number>();
  const { now } = player.role!.world;
  if (now - (draws.get(kind) ?? -minDrawPauseMs) < minDrawPauseMs) refuse('正在抽奖,请稍后');
  lastDrawAt.set(player, draws.set(kind, now));
}

/** The records of all players and the player's own, the newest first. */
export function drawRecordInfos(who: Who, kind: number): DrawRecordInfo[] {
  const role = roleOf(who);
  const others = (recordsOfAll(role.world).kinds[kind] ?? []).filter((one) => one.role !== role.id);
  return [...others, ...(recordsOfRole(role).kinds[kind] ?? [])]
    .sort((a, b) => b.time - a.time)
    .map(
      ({ role, name, time, amount, isRare }) =>
        new DrawRecordInfo({
          drawTime: time,
          playerId: new Long(role),
          playerName: name,
          briefItemInfo: new BriefItemInfo({
            itemModelId: amount.model,
            num: amount.num,
            bind: 1,
            othertype: isRare ? 1 : 0,
          }),
        }),
    );
}
