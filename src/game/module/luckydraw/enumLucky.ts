/** The kinds of draws, as messages and the table of their prices number them. */
export const EnumLucky = {
  FIND: 1,
  GODBOX: 2,
  GODCOST: 3,
  RECHARGEOPENDRAW: 4,
  RECHARGEDRAW: 5,
  GUANGWU: 7,
  SPINWIN: 21,
} as const;

/** Pages of the festival's window. */
export const FestivalPage = { POINTS: 5, RANKING: 10, RECORDS: 16, BOUNTY: 55 } as const;

/** What the wheel is good for besides: presents for its points, and goods for its luck. */
export const WheelPage = { REWARDS: 2, SHELVES: 3 } as const;
