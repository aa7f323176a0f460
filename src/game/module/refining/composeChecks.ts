import type { Q_item_forge } from '#game/data/bean/forging';
import { Mgr } from '#game/main/mgr';
import { GetItemComposeList, GetItemForgeCondition } from './composeRules';

/** Whether the bag holds what one piece takes. */
export function IsItemComposableWithConfig(row: Q_item_forge | undefined): boolean {
  const needs = [...GetItemForgeCondition(row)];
  return needs.length > 0 && needs.every(([item, num]) => Mgr.backpack.GetOwned(item) >= num);
}

/** The first recipe of a kind, or of one of its groups, that can be followed now. */
export function IsItemComposableWithinType(main: number, level?: number): Q_item_forge | undefined {
  return GetItemComposeList(main)
    .filter((group) => level === undefined || group.level === level)
    .flatMap(({ rows }) => rows)
    .find(IsItemComposableWithConfig);
}
