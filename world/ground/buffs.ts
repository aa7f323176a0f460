import { Long } from '../../src/engine/net/long.ts';
import { Q_buff } from '../../src/game/data/bean/buffs.ts';
import {
  BuffInfo,
  ResAddBuffMessage,
  ResChangeBuffMessage,
  ResRemoveBuffMessage,
} from '../../src/game/module/buff/buffMessages.ts';
import { buffActionTypes as action } from '../tables/skillIds.ts';
import { addText, applyRatios, updateAttributes } from './attributes.ts';
import type { Fighter } from './combat.ts';
import { correctClient } from './correctClient.ts';
import { newId } from './ids.ts';
import { kept } from './kept.ts';
import { Monster } from './monster.ts';
import type { Player } from './player.ts';
import type { Role } from './role.ts';

export interface Buff {
  id: number;
  model: number;
  /** In milliseconds since 1970; 0 for one without end. */
  until: number;
  /** A shield: what it still absorbs. A wound: its damage each time. */
  value: number;
  /** When a wound hurts again, in milliseconds since 1970. */
  next: number;
}

/** Who gave a buff: that fighter causes its damage. */
export const buffGivers = new WeakMap<Buff, Fighter>();

/** Bits of `fightState` in the buff messages. */
const fightStateBit = { rooted: 0x1, unarmed: 0x20, protected: 0x2000 };
const fightStateByAction: Record<number, number> = {
  [action.stun]: fightStateBit.rooted | fightStateBit.unarmed,
  [action.protection]: fightStateBit.protected,
};
/** Who is told of a buff (`q_cast_type`). */
const buffAudience = { holder: 1, everybody: 2 };
const forever = -1;

const playerBuffs = kept('buffs', () => ({ list: [] as Buff[] }));
const monsterBuffs = new WeakMap<Monster, Buff[]>();
/** All fighters that have buffs; `world/features/buffs.ts` ends those whose time is over. */
export const buffedFighters = new Set<Fighter>();

export const buffsOf = (fighter: Fighter | Role): Buff[] =>
  fighter instanceof Monster ? (monsterBuffs.get(fighter) ?? []) : playerBuffs(fighter).list;

const buffRowOf = ({ model }: Buff): Q_buff => Q_buff.Get(model)!;
export const findBuff = (fighter: Fighter, ...actions: number[]): Buff | undefined =>
  buffedFighters.has(fighter)
    ? buffsOf(fighter).find((buff) => actions.includes(buffRowOf(buff).q_action_type))
    : undefined;

export const fightStateOf = (fighter: Fighter): number =>
  buffsOf(fighter).reduce((state, buff) => state | (fightStateByAction[buffRowOf(buff).q_action_type] ?? 0), 0);
export const isStunned = (fighter: Fighter): boolean => !!findBuff(fighter, action.stun);

export function buffInfo(buff: Buff, date: number): BuffInfo {
  const { q_effect_time: totalTime, q_effect_ratio: percent } = buffRowOf(buff);
  const remainTime = buff.until ? Math.max(0, Math.ceil((buff.until - date) / 1000)) : forever;
  const { id, model, value } = buff;
  return new BuffInfo({ buffId: new Long(id), buffModelId: model, overlay: 1, totalTime, remainTime, value, percent });
}

function setBuffs(fighter: Fighter, list: Buff[]): void {
  if (fighter instanceof Monster) {
    const { speed } = fighter;
    monsterBuffs.set(fighter, list);
    fighter.attributes = fighter.baseAttributes;
    if (list.length) {
      const sum = new Map(fighter.baseAttributes);
      for (const buff of list) addText(sum, buffRowOf(buff).q_attribute);
      fighter.attributes = applyRatios(sum);
    }
    if (fighter.speed !== speed) fighter.sendSpeed();
  } else {
    const own = playerBuffs(fighter);
    const changed = [...own.list, ...list];
    own.list = list;
    if (changed.some((buff) => buffRowOf(buff).q_attribute)) updateAttributes(fighter);
  }
  if (list.length) buffedFighters.add(fighter);
  else buffedFighters.delete(fighter);
}

function sendBuffMessage(
  one: Fighter,
  row: Q_buff,
  message: ResAddBuffMessage | ResChangeBuffMessage | ResRemoveBuffMessage,
): void {
  if (row.q_cast_type === buffAudience.everybody) one.broadcast(message);
  else if (row.q_cast_type === buffAudience.holder && !(one instanceof Monster)) one.send(message);
}

/** Monsters stop by themselves, and leaps go on to their end. */
function stopRunning(player: Player): void {
  const { now } = player.role!.world;
  if (player.line && !player.walk.isFlight && !player.walk.isOver(now)) correctClient(player, now);
}

/** Replaces a buff of the same model. The time counts from now, or from `startsAt` (ms since 1970) if that is later. */
export function giveBuff(fighter: Fighter, model: number, giver: Fighter = fighter, value = 0, startsAt = 0): void {
  const row = Q_buff.Get(model);
  if (!row) throw new Error(`there is no buff ${model}`);
  const { date } = fighter instanceof Monster ? fighter.line!.world : fighter.role!.world;
  const buff: Buff = {
    id: newId().ToNumber(),
    model,
    until: row.q_effect_time === forever ? 0 : Math.max(date, startsAt) + row.q_effect_time * 1000,
    value: row.q_effect_maxvalue || value,
    next: date + row.q_effect_cooldown,
  };
  buffGivers.set(buff, giver);
  setBuffs(fighter, [...buffsOf(fighter).filter((other) => other.model !== model), buff]);
  const fightState = fightStateOf(fighter);
  sendBuffMessage(
    fighter,
    row,
    new ResAddBuffMessage({ sourceId: giver.id, personId: fighter.id, fightState, buff: buffInfo(buff, date) }),
  );
  if (row.q_action_type === action.stun && !(fighter instanceof Monster)) stopRunning(fighter);
}

export function endBuff(fighter: Fighter, buff: Buff): void {
  setBuffs(
    fighter,
    buffsOf(fighter).filter((other) => other !== buff),
  );
  const message = new ResRemoveBuffMessage({
    personId: fighter.id,
    fightState: fightStateOf(fighter),
    buffId: new Long(buff.id),
  });
  sendBuffMessage(fighter, buffRowOf(buff), message);
}

/** True if a shield absorbs the attack. Every attack wears it down by the same amount, however strong it is. */
export function absorbHit(fighter: Fighter, attacker: Fighter): boolean {
  const buff = findBuff(fighter, action.shield, action.ironShield);
  if (!buff) return false;
  const row = buffRowOf(buff);
  buff.value = Math.max(0, buff.value - row.q_effect_value);
  const info = {
    sourceId: attacker.id,
    personId: fighter.id,
    fightState: fightStateOf(fighter),
    buff: buffInfo(buff, fighter.line!.world.date),
  };
  if (buff.value) sendBuffMessage(fighter, row, new ResChangeBuffMessage(info));
  else endBuff(fighter, buff);
  return true;
}
