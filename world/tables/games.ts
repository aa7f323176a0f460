import type { Goods } from './cells.ts';
import { lineMaterial } from './growthLines.ts';
import { item } from './items.ts';

/** In place of an item's id: a box of the dice road (步步高升) that doubles the next reward. */
export const doubled = 888;

/** Rewards on the boxes of the dice road, the same on each floor. */
export const diceRoadRewards: readonly Goods[] = [
  [item.freeGold, 2],
  [item.forgingStone, 2],
  [doubled],
  [item.healing2, 5],
  [item.smallInsight],
  [item.cloudDie],
  [item.skillBook, 2],
  [doubled],
  [item.freeGold, 5],
  [item.healing2, 3],
  [item.forgingStone, 3],
  [item.revival],
  [item.cloudDie],
  [lineMaterial(1), 1],
  [item.meltingAsh, 5],
  [doubled],
  [item.smallInsight, 2],
  [item.treasureCard],
  [item.cloudDie],
  [item.freeGold, 8],
  [item.forgingStone, 4],
  [item.bossChest],
];

/** What golden eggs (砸金蛋) hold. */
export const goldenEggPrizes: readonly (readonly [weight: number, ...goods: Goods])[] = [
  [30, item.freeGold, 5],
  [20, item.forgingStone, 5],
  [16, item.smallInsight, 2],
  [12, item.revival, 2],
  [10, item.treasureCard],
  [6, item.wheelCard, 2],
  [4, item.bossChest],
  [2, item.greatInsight],
];

/** Prizes around the lantern, the rarest first. */
export const lanternPrizes: readonly Goods[] = [
  [item.greatInsight],
  [item.exchangeToken],
  [item.bossChest],
  [item.godBox],
  [item.treasureCard],
  [item.wheelCard],
  [item.fineForgingStone, 2],
  [item.insight],
  [item.expElixir],
  [item.revival],
  [item.meltingAsh, 10],
  [item.lineSkillBook],
  [item.forgingStone, 3],
  [item.skillBook],
  [item.smallInsight],
  [item.freeGold, 5],
];
