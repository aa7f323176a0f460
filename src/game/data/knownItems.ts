/** Ids of items that a window of their own consumes. */
export const knownItems = {
  renameCard: 101,
  godBox: 103,
  changeCard: 106,
  treasureCard: 123,
  heroToken: 125,
  wheelCard: 1001,
  die: 1002,
  forgingStone: 500101,
} as const;
