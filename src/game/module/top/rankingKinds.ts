/** The rankings, by `toptype`. */
export const rankingKinds = {
  LEVEL: 1,
  FIGHTPOWER: 2,
  HORSE: 4,
  WEAPONRIDE: 5,
  PET: 6,
  WING: 9,
  BEAUTY_HORSE: 10,
  GEM: 11,
  WUXUE: 12,
  DEFENSE_GODARM: 13,
  HP_GODARM: 14,
  ATTACK_GODARM: 15,
  CRIT_GODARM: 16,
  SCABBARD: 17,
  STEP: 18,
  ZHAOSHI: 19,
  JIANLING: 25,
  WRESTLE: 102,
  QINGLONG: 103,
} as const;

const { LEVEL, FIGHTPOWER, GEM } = rankingKinds;

export const PaiHangBangUtil = {
  ...rankingKinds,
  /** Returns the title of the column with the ranked values. */
  LevelType: (kind: number): string =>
    kind === LEVEL ? '等级' : kind === FIGHTPOWER || kind === GEM ? '战力' : '阶数',
};
