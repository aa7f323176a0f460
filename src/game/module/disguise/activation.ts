import type { Q_disguise } from '#game/data/bean/disguise';
import { Mgr } from '#game/main/mgr';
import { ParseUtil } from '#game/utils/parseUtil';

/** What makes a face one's own. */
export const EnumActivation = { RECHARGE: 1, VIP: 2, ITEM: 3, TASK: 4 } as const;

const { ITEM, VIP } = EnumActivation;

/** The mask that it takes, and how many of them. */
export const PriceOf = (row: Q_disguise): readonly [item: number, count: number] | null =>
  row.q_activate_type === ITEM ? ParseUtil.ReadJson(row.q_activate_need) : null;

/** As far as the client can tell: what has been paid for only the server knows, and what the story gives comes by itself. */
export function CanActivate(row: Q_disguise): boolean {
  const price = PriceOf(row);
  if (price) return Mgr.backpack.GetOwned(price[0]) >= price[1];
  return row.q_activate_type === VIP && Mgr.player.mainPlayer.VIP >= Number(row.q_activate_need);
}
