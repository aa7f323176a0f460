/** The pages of the window of everything that is bought once and pays back for long. */
export const RechargeTypeEnum = {
  TYPE_RECHARGE: 0,
  TYPE_INVEST_GOLEDEN: 1,
  /** There is no such page any more. */
  TYPE_INVEST_CARD: 2,
  TYPE_VIP: 3,
  TYPE_CHANGWAN: 4,
  TYPE_TEQUAN: 5,
} as const;
