import { Q_item_simpact } from '../../src/game/data/bean/items.ts';
import type { Amount } from './goods.ts';
import { rng } from './rng.ts';

/** Gives found gear a random number of extra attributes, perhaps none. */
export function addRandomAttributes(piece: Amount): Amount {
  const weights: number[] = JSON.parse(Q_item_simpact.Get(piece.model)?.q_extraNum || '[]');
  let roll = rng.random() * weights.reduce((sum, weight) => sum + weight, 0);
  const extraCount = weights.findIndex((weight) => (roll -= weight) < 0);
  return extraCount > 0 ? { ...piece, extra: extraCount } : piece;
}
