import { Long } from '../../src/engine/net/long.ts';
import { goodsOf } from '../../world/ground/goods.ts';
import { playerBriefInfo } from '../../world/ground/records.ts';
import type { Role } from '../../world/ground/role.ts';

/** A world as an earlier version has saved it. */
export interface Archive {
  /** The time at which the world was saved, in milliseconds since 1970. */
  date: number;
  /** The database: keys, and the JSON text under each. */
  entries: [key: string, text: string][];
  /** What each player saw of the own role, by the player's name. */
  seen: Record<string, object>;
}

/**
 * Returns what a player sees of a role, with the amounts of items and currencies. Attributes are left out: they may be
 * balanced anew.
 */
export function whatPlayersSee(role: Role): object {
  const { fightpower, fightAttributeInfos, basisAttriInfos, ...brief } = playerBriefInfo(role);
  const { bag, purse } = goodsOf(role);
  const amounts = { ...purse };
  for (const { model, num } of bag) amounts[model] = (amounts[model] ?? 0) + num;
  return JSON.parse(
    JSON.stringify({ ...brief, amounts }, (_, value) => (value instanceof Long ? value.ToNumber() : value)),
  );
}
