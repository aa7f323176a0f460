import { Q_newfunc } from '../../src/game/data/bean/functions.ts';
import { Q_item } from '../../src/game/data/bean/items.ts';
import { gearTypes } from './gear.ts';
import { type Stack, wornOf } from './goods.ts';
import type { Who } from './kept.ts';
import type { Player } from './player.ts';
import { refuse } from './refusal.ts';

/** Whose gear the forge works on. */
export const forgedTypes: readonly number[] = [gearTypes.hero, gearTypes.bookBoy];

export const pieceIn = (who: Who, type: number, place: number): Stack | undefined =>
  forgedTypes.includes(type) ? wornOf(who, type).find(({ model }) => Q_item.Get(model)!.q_kind === place) : undefined;

/** What is worn in a place, for who may work on it. */
export function pieceOnAnvil(player: Player, type: number, place: number): Stack {
  return pieceIn(player, type, place) ?? refuse('没有装备!');
}

export function needFunction(player: Player, id: number): void {
  const { q_level, q_string_name } = Q_newfunc.Get(id)!;
  if (player.role!.level < q_level) refuse(`${q_string_name}功能 ${q_level}级 开放`);
}
