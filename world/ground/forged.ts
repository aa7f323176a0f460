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
