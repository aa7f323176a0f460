import { Q_global } from '../../src/game/data/bean/global.ts';
import {
  ArmorDataInfo,
  ResArmorActiveClientMessage,
  ResArmorChangeShowClientMessage,
  ResArmorDataInfoToClientMessage,
} from '../../src/game/module/armor/armorMessages.ts';
import { patronage } from './activation.ts';
import { kept, roleOf, type Who } from './kept.ts';
import type { Player } from './player.ts';
import { strengthen } from './strength.ts';

const constants = { materials: 1011, trial: 1012, looks: 1029 };
const second = 1000;
/** The client's clock counts whole seconds and may be behind, and it judges by that. */
const grace = 3;
const listIn = <T>(row: number): T[] => JSON.parse(Q_global.Get(row)?.q_string_value ?? '[]');

export const forGood = -1;

interface Wings {
  /** When they were lent, in seconds since 1970; 0 never, -1 for good. */
  since: number;
  worn: number;
  /** Feathers that have gone into them, by their model. */
  feathers: Record<number, number>;
}

export const wingsOf = kept<Wings>('wings', () => ({ since: 0, worn: 0, feathers: {} }));

export const feathers = (): number[] => listIn(constants.materials);
export const isWings = (look: number): boolean => listIn<[number]>(constants.looks).some(([id]) => id === look);

/** How long they can be tried, in seconds, and the VIP level from which they are one's own. */
const trial = () => listIn<number>(constants.trial) as [seconds: number, vip: number];

/** In seconds; nothing or less when the trial is over. */
const timeLeft = (who: Who): number => wingsOf(who).since + trial()[0] - roleOf(who).world.date / second;

export const hasWings = (who: Who): boolean => wingsOf(who).since === forGood || timeLeft(who) > 0;
export const isPatron = (who: Who): boolean => patronage(who).vip >= trial()[1];

/** They fade from his back while he is here. */
export function watchTrial(player: Player): void {
  if (wingsOf(player).since <= 0 || !hasWings(player)) return;
  player.role!.world.after(player, (timeLeft(player) + grace) * second, () => {
    if (hasWings(player)) return;
    strengthen(player);
    sendWings(player);
    player.show(new ResArmorChangeShowClientMessage({ playerId: player.id, showModelId: 0 }));
  });
}

export const shownWings = (who: Who): number => (hasWings(who) ? wingsOf(who).worn : 0);

export function sendWings(player: Player): void {
  const { since, feathers } = wingsOf(player);
  const attList = Object.entries(feathers).flatMap(([model, num]) => [Number(model), num]);
  const armorDataInfo = new ArmorDataInfo({ showModelId: shownWings(player), attList, activateTime: since });
  player.send(new ResArmorDataInfoToClientMessage({ armorDataInfo }));
}

export function wearWings(player: Player, look: number): void {
  wingsOf(player).worn = look;
  player.show(new ResArmorChangeShowClientMessage({ playerId: player.id, showModelId: look }));
}

/** For some days, or for good. Who has them for good keeps them. */
export function giveWings(who: Who, isForGood = false): void {
  const wings = wingsOf(who);
  if (wings.since === forGood) return;
  const isFirst = !wings.since;
  const role = roleOf(who);
  wings.since = isForGood ? forGood : Math.floor(role.world.date / 1000);
  strengthen(role);
  const player = role.world.here(role);
  if (!player) return;
  if (isFirst) player.send(new ResArmorActiveClientMessage());
  sendWings(player);
  watchTrial(player);
  if (!wings.worn) wearWings(player, 1);
}
