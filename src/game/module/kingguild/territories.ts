/** The three cities of the city war. `map` has the flag, and `zoneid` is the dungeon through which players enter. */
export const territories = [
  { name: '青龙城', map: 18_010, zoneid: 12_004 },
  { name: '白虎城', map: 18_011, zoneid: 12_005 },
  { name: '玄武城', map: 18_012, zoneid: 12_006 },
] as const;
