import { Q_item } from '../../src/game/data/bean/items.ts';
import { gearTypes } from './gear.ts';
import { type Stack, wornOf } from './goods.ts';
import type { Who } from './kept.ts';
import type { Player } from './player.ts';
import { refuse } from './refusal.ts';

/** The gear that can be strengthened, by `Q_item.q_type`. */
export const forgedTypes: readonly number[] = [gearTypes.hero, gearTypes.bookBoy];

export const pieceIn = (who: Who, type: number, place: number): Stack | undefined =>
  forgedTypes.includes(type) ? wornOf(who, type).find(({ model }) => Q_item.Get(model)!.q_kind === place) : undefined;

/** The piece worn in a place; refuses if there is none. */
export function requirePiece(player: Player, type: number, place: number): Stack {
  return pieceIn(player, type, place) ?? refuse('没有装备!');
}
