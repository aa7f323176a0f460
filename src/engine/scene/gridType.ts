/** Bits of a map cell. The lowest two say how a figure can enter it: 1 by walking (`WORK`), 2 by flying. */
export const EnumSceneGridType = {
  BARRIER: 0,
  W_UF: 1,
  WORK: 1,
  UW_F: 2,
  FLY: 2,
  EMPTY: 3,
  /** Something in the map's picture covers figures here, so they are drawn half transparent. */
  COVERING: 4,
  COV: 4,
  SAFE: 8,
  USTOP: 16,
  /** Deep water. */
  WATER: 32,
  WATERLESS: 64,
  TRANS: 128,
  MaxType: 0xffff,
} as const;
