import { Q_item } from '../../src/game/data/bean/items.ts';
import { gearTypes } from './gear.ts';
import { type Stack, wornOf } from './goods.ts';
import type { Who } from './kept.ts';
import type { Player } from './player.ts';
import { refuse } from './refusal.ts';

/** The gear that can be strengthened, by `Q_item.q_type`. */
export const strengthenableGearTypes: readonly number[] = [gearTypes.hero, gearTypes.bookBoy];

export const wornPieceIn = (who: Who, gearType: number, slot: number): Stack | undefined =>
  strengthenableGearTypes.includes(gearType)
    ? wornOf(who, gearType).find(({ model }) => Q_item.Get(model)!.q_kind === slot)
    : undefined;

/** The piece worn in a place; refuses if there is none. */
export function requireWornPiece(player: Player, gearType: number, slot: number): Stack {
  return wornPieceIn(player, gearType, slot) ?? refuse('没有装备!');
}
