/** The cities that guilds fight for: where each one's flag stands, and the dungeon that leads there. */
export const territories = [
  { name: '青龙城', map: 18_010, zoneid: 12_004 },
  { name: '白虎城', map: 18_011, zoneid: 12_005 },
  { name: '玄武城', map: 18_012, zoneid: 12_006 },
] as const;
