/** Groups of activities: each has one entry and one window. The tab `S_DOUBLE_RECHARGE` has no name in its window. */
export const EnumActivityKey = {
  M_KAI_FU: 1,
  M_SHOU_CHONG: 2,
  M_WU_LIN: 5,
  M_TE_HUI: 6,
  S_DOUBLE_RECHARGE: 8,
  M_LEI_JI: 13,
  M_MRTH: 14,
  M_XSHK: 15,
  M_XYZP: 17,
  M_BBGS: 18,
  M_REAL_DOUBLE_RECHARGE: 19,
  M_DOUBLE_RECHARGE: 1000,
  M_TTFL: 1004,
} as const;

/** Windows (`M_`) and the pages within them (`S_`). A page without a name here is a list of rows. */
export const EnumActivityType = {
  M_DEFAULT: 1,
  GUANG_WU: 2,
  M_SHOU_CHONG: 4,
  M_TE_HUI: 6,
  M_LEI_JI: 13,
  M_MRTH: 14,
  M_XSHK: 15,
  M_XYZP: 17,
  M_BBGS: 18,

  S_CHOU_JIANG: 3,
  S_DOUBLE_RECHARGE: 12,
  S_DOUBLE_DROP: 17,
  S_SINGLE_RECHARGE: 48,
  S_TUAN_GOU: 56,
  S_XIAN_GOU: 64,
  S_GOLD_EGG: 1001,
  S_BBGS: 1003,
  S_NEW_SINGLE_RECHARGE: 1004,
  S_SERIES_RECHARGE: 1005,
  S_ADDUP_RECHARGE: 1006,

  // Rows of a list
  DEEDS: 1,
  EXCHANGE: 5,
  BARGAIN: 8,
  DAILY_REBATE: 13,
} as const;

/** What the server adds to an activity, by its name for it. */
export const EnumActivityFlag = {
  F_NEW_PRICE: 'newprice',
  F_OLD_PRICE: 'oldprice',
  F_DISCOUNT: 'zhekou',
  F_PRODUCT: 'buy',
  F_CORRELATION: 'correlation',
  F_POWER: 'power',
  F_BACKGROUND: 'background',
  F_TITLE: 'title',
  F_GUIDE: 'guide',
  F_VIP: 'vip',
  F_LIMIT: 'limit',
} as const;

/** Which record has an activity's progress. */
export const EnumSpecialType = {
  RECHARGE: 1,
  COST: 2,
  CONDITION: 3,
  RANK: 4,
  EXCHANGE: 5,
  SERIES_RECHARGE: 6,
  ACHIEVEMENT: 7,
} as const;

export const ActivityStatus = { TAKEN: 0, READY: 1, LATER: 2 } as const;
/** The status of a step of single recharges, with numbers of its own. */
export const GradeStatus = { READY: 0, TAKEN: 1, LATER: 2 } as const;
