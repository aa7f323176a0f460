import { Long } from '../../src/engine/net/long.ts';
import { Q_buff } from '../../src/game/data/bean/buffs.ts';
import {
  BuffInfo,
  ResAddBuffMessage,
  ResChangeBuffMessage,
  ResRemoveBuffMessage,
} from '../../src/game/module/buff/buffMessages.ts';
import { buffAction as action } from '../tables/skillIds.ts';
import type { Fighter } from './combat.ts';
import { newId } from './ids.ts';
import { kept } from './kept.ts';
import { Monster } from './monster.ts';
import type { Role } from './role.ts';
import { addText, applyRatios, updateAttributes } from './strength.ts';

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
const audience = { holder: 1, everybody: 2 };
const forever = -1;

const playerBuffs = kept('buffs', () => ({ list: [] as Buff[] }));
const monsterBuffs = new WeakMap<Monster, Buff[]>();
/** All fighters that have buffs; `world/features/buffs.ts` ends those whose time is over. */
export const buffedFighters = new Set<Fighter>();

export const buffsOf = (one: Fighter | Role): Buff[] =>
  one instanceof Monster ? (monsterBuffs.get(one) ?? []) : playerBuffs(one).list;

const buffRowOf = ({ model }: Buff): Q_buff => Q_buff.Get(model)!;
export const findBuff = (one: Fighter, ...actions: number[]): Buff | undefined =>
  buffedFighters.has(one) ? buffsOf(one).find((buff) => actions.includes(buffRowOf(buff).q_action_type)) : undefined;

export const fightStateOf = (one: Fighter): number =>
  buffsOf(one).reduce((state, buff) => state | (fightStateByAction[buffRowOf(buff).q_action_type] ?? 0), 0);
export const isStunned = (one: Fighter): boolean => !!findBuff(one, action.stun);

export function buffInfo(buff: Buff, date: number): BuffInfo {
  const { q_effect_time: totalTime, q_effect_ratio: percent } = buffRowOf(buff);
  const remainTime = buff.until ? Math.max(0, Math.ceil((buff.until - date) / 1000)) : forever;
  const { id, model, value } = buff;
  return new BuffInfo({ buffId: new Long(id), buffModelId: model, overlay: 1, totalTime, remainTime, value, percent });
}

function setBuffs(one: Fighter, list: Buff[]): void {
  if (one instanceof Monster) {
    monsterBuffs.set(one, list);
    one.attributes = one.baseAttributes;
    if (list.length) {
      const sum = new Map(one.baseAttributes);
      for (const buff of list) addText(sum, buffRowOf(buff).q_attribute);
      one.attributes = applyRatios(sum);
    }
  } else {
    const own = playerBuffs(one);
    const changed = [...own.list, ...list];
    own.list = list;
    if (changed.some((buff) => buffRowOf(buff).q_attribute)) updateAttributes(one);
  }
  if (list.length) buffedFighters.add(one);
  else buffedFighters.delete(one);
}

function sendBuffMessage(
  one: Fighter,
  row: Q_buff,
  message: ResAddBuffMessage | ResChangeBuffMessage | ResRemoveBuffMessage,
): void {
  if (row.q_cast_type === audience.everybody) one.broadcast(message);
  else if (row.q_cast_type === audience.holder && !(one instanceof Monster)) one.send(message);
}

/** Replaces a buff of the same model. The time counts from now, or from `from` (ms since 1970) if that is later. */
export function giveBuff(one: Fighter, model: number, by: Fighter = one, value = 0, from = 0): void {
  const row = Q_buff.Get(model);
  if (!row) throw new Error(`there is no buff ${model}`);
  const { date } = one instanceof Monster ? one.line!.world : one.role!.world;
  const buff: Buff = {
    id: newId().ToNumber(),
    model,
    until: row.q_effect_time === forever ? 0 : Math.max(date, from) + row.q_effect_time * 1000,
    value: row.q_effect_maxvalue || value,
    next: date + row.q_effect_cooldown,
  };
  buffGivers.set(buff, by);
  setBuffs(one, [...buffsOf(one).filter((other) => other.model !== model), buff]);
  const fightState = fightStateOf(one);
  sendBuffMessage(
    one,
    row,
    new ResAddBuffMessage({ sourceId: by.id, personId: one.id, fightState, buff: buffInfo(buff, date) }),
  );
}

export function endBuff(one: Fighter, buff: Buff): void {
  setBuffs(
    one,
    buffsOf(one).filter((other) => other !== buff),
  );
  const message = new ResRemoveBuffMessage({
    personId: one.id,
    fightState: fightStateOf(one),
    buffId: new Long(buff.id),
  });
  sendBuffMessage(one, buffRowOf(buff), message);
}

/** True if a shield absorbs the attack. Every attack wears it down by the same amount, however strong it is. */
export function absorbHit(one: Fighter, by: Fighter): boolean {
  const buff = findBuff(one, action.shield, action.ironShield);
  if (!buff) return false;
  const row = buffRowOf(buff);
  buff.value = Math.max(0, buff.value - row.q_effect_value);
  const info = {
    sourceId: by.id,
    personId: one.id,
    fightState: fightStateOf(one),
    buff: buffInfo(buff, one.line!.world.date),
  };
  if (buff.value) sendBuffMessage(one, row, new ResChangeBuffMessage(info));
  else endBuff(one, buff);
  return true;
}
