import type { Q_disguise } from '#game/data/bean/disguise';
import { Mgr } from '#game/main/mgr';
import { ParseUtil } from '#game/utils/parseUtil';

/** How a disguise is activated (`q_activate_type`). */
export const EnumActivation = { RECHARGE: 1, VIP: 2, ITEM: 3, TASK: 4 } as const;

const { ITEM, VIP } = EnumActivation;

/** Returns the mask that activates the disguise, and how many are needed; null if it is activated otherwise. */
export const PriceOf = (row: Q_disguise): readonly [item: number, count: number] | null =>
  row.q_activate_type === ITEM ? ParseUtil.ReadJson(row.q_activate_need) : null;

/**
 * Returns true if the player can activate the disguise by mask or VIP level now. The others depend on a recharge, which
 * only the server knows, or on the main quest.
 */
export function CanActivate(row: Q_disguise): boolean {
  const price = PriceOf(row);
  if (price) return Mgr.backpack.GetOwnedAmount(price[0]) >= price[1];
  return row.q_activate_type === VIP && Mgr.player.mainPlayer.VIP >= Number(row.q_activate_need);
}
