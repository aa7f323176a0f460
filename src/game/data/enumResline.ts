/** The growth lines. The first three are looks without a growth line. */
export const EnumResline = {
  WING: -2,
  RAZEZ: -1,
  PLAYER: 0,
  HORSE: 1,
  GUANGWU: 2,
  SHUTONG: 3,
  BAOQI: 4,
  DRAGON: 5,
  WUXUE: 6,
  SCABBARD: 7,
  STEP: 8,
  ZHAOSHI: 9,
  JIANLING: 10,
} as const;
