import type { Goods } from './cells.ts';
import { item } from './items.ts';

/** Gift codes for the welfare window, and their rewards. NPCs tell each of them, see `remarks.ts`. */
export const giftCodes: Readonly<Record<string, readonly Goods[]>> = {
  听雨江湖: [
    [item.freeGold, 30],
    [item.healing, 20],
  ],
  天字三号: [
    [item.smallInsight, 2],
    [item.forgingStone, 10],
  ],
  老渡炖汤: [
    [item.insight, 1],
    [item.skillBook, 5],
  ],
};
