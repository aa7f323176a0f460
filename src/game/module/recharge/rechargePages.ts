/** Pages of the recharge window (`RechargePanelExt`). */
export const RechargeTypeEnum = {
  TYPE_RECHARGE: 0,
  TYPE_INVEST_GOLEDEN: 1,
  /** Unused. */
  TYPE_INVEST_CARD: 2,
  TYPE_VIP: 3,
  TYPE_CHANGWAN: 4,
  TYPE_TEQUAN: 5,
} as const;
