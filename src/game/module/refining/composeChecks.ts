import type { Long } from '#engine/net/long';
import type { Q_item_forge } from '#game/data/bean/forging';
import { Mgr } from '#game/main/mgr';
import { GetItemComposeList, GetItemForgeCondition } from './composeRules';

/** Highest number that one request may ask for. */
const maxRequestCount = 0xff_ffff;

/** True if the bag holds the materials for one piece. */
export const IsItemComposableWithConfig = (row: Q_item_forge | undefined): boolean =>
  !!row && [...GetItemForgeCondition(row)].every(([item, num]) => Mgr.backpack.GetOwnedAmount(item) >= num);

/** The materials that the bag holds for a recipe. */
export interface RecipeStock {
  /** How often the recipe can be made. */
  maxCount: number;
  /** For each material, the item id of its first stack in the bag. */
  firstStacks: Long[];
}

/** Returns what the bag holds for a recipe, without expired items. */
export function RecipeStockOf(row: Q_item_forge | undefined): RecipeStock {
  const found = [...GetItemForgeCondition(row)].map(([item, num]) => ({
    count: num ? Math.floor(Mgr.backpack.GetItemNumber(item, true) / num) : maxRequestCount,
    stack: Mgr.backpack.GetItemsByMid(item, true)[0]?.itemId,
  }));
  const firstStacks = found.flatMap(({ stack }) => stack ?? []);
  return { maxCount: Math.min(maxRequestCount, ...found.map(({ count }) => count)), firstStacks };
}

/** Returns the first recipe of a type, or of one group of it, for which the bag holds the materials. */
export function IsItemComposableWithinType(main: number, level?: number): Q_item_forge | undefined {
  return GetItemComposeList(main)
    .filter((group) => level === undefined || group.level === level)
    .flatMap(({ rows }) => rows)
    .find(IsItemComposableWithConfig);
}
