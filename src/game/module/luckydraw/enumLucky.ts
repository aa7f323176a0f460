/** Kinds of lucky draws, as messages and `Q_lucky_draw_total` number them. */
export const EnumLucky = {
  FIND: 1,
  GODBOX: 2,
  GODCOST: 3,
  RECHARGEOPENDRAW: 4,
  RECHARGEDRAW: 5,
  GUANGWU: 7,
  SPINWIN: 21,
} as const;

/** Pages of the festival window (武林庆典). */
export const FestivalPage = { POINTS: 5, RANKING: 10, RECORDS: 16, BOUNTY: 55 } as const;

/** Pages of the lucky wheel besides the wheel: rewards for points, and a shop. */
export const WheelPage = { REWARDS: 2, SHELVES: 3 } as const;
