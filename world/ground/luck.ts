import { Q_item_simpact } from '../../src/game/data/bean/items.ts';
import type { Amount } from './goods.ts';

/** Found gear may have more attributes than its model. */
export function addRandomAttributes(one: Amount): Amount {
  const weights: number[] = JSON.parse(Q_item_simpact.Get(one.model)?.q_extraNum || '[]');
  let luck = Math.random() * weights.reduce((sum, weight) => sum + weight, 0);
  const extra = weights.findIndex((weight) => (luck -= weight) < 0);
  return extra > 0 ? { ...one, extra } : one;
}
