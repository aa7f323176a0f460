/** Gold for players who still log in after their first week (天天登录), by the number of days. */
export const loginDayGold: readonly (readonly [days: number, gold: number])[] = [
  [1, 8],
  [2, 8],
  [3, 12],
  [5, 16],
  [7, 24],
  [10, 28],
  [14, 36],
  [18, 40],
  [24, 52],
  [30, 64],
];
