import type { Long } from '#engine/net/long';
import type { Q_item_forge } from '#game/data/bean/forging';
import { Mgr } from '#game/main/mgr';
import { GetItemComposeList, GetItemForgeCondition } from './composeRules';

/** Whether the bag holds what one piece takes. */
export function IsItemComposableWithConfig(row: Q_item_forge | undefined): boolean {
  const needs = [...GetItemForgeCondition(row)];
  return needs.length > 0 && needs.every(([item, num]) => Mgr.backpack.GetOwned(item) >= num);
}

export interface Batch {
  /** How often the materials suffice. */
  most: number;
  /** Where each material begins in the bag. */
  first: Long[];
}

/** What a recipe finds in the bag, of what hasn't perished. */
export function BatchOf(row: Q_item_forge | undefined): Batch {
  const found = [...GetItemForgeCondition(row)].map(([item, num]) => ({
    times: Math.floor(Mgr.backpack.GetItemNumber(item, true) / num),
    stack: Mgr.backpack.GetItemsByMid(item, true)[0]?.itemId,
  }));
  const first = found.flatMap(({ stack }) => stack ?? []);
  return { most: found.length ? Math.min(...found.map(({ times }) => times)) : 0, first };
}

/** The first recipe of a kind, or of one of its groups, that can be followed now. */
export function IsItemComposableWithinType(main: number, level?: number): Q_item_forge | undefined {
  return GetItemComposeList(main)
    .filter((group) => level === undefined || group.level === level)
    .flatMap(({ rows }) => rows)
    .find(IsItemComposableWithConfig);
}
