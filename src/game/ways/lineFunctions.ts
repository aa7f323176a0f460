import { EnumResline } from '#game/data/enumResline';

const { HORSE, GUANGWU, SHUTONG, BAOQI, DRAGON, WUXUE, STEP, ZHAOSHI, JIANLING } = EnumResline;

/** The feature that each growth line belongs to, as an id of `Q_newfunc`. */
export const lineFeatureIds: Readonly<Record<number, number>> = {
  [HORSE]: 1003,
  [GUANGWU]: 1004,
  [DRAGON]: 1005,
  [WUXUE]: 1009,
  [SHUTONG]: 1301,
  [BAOQI]: 1302,
  [STEP]: 1304,
  [ZHAOSHI]: 1305,
  [JIANLING]: 1306,
};

/** The feature for advancing a growth line, as an id of `Q_newfunc`. New gear is offered for these lines only. */
export const lineAdvanceIds: Readonly<Record<number, number>> = {
  [HORSE]: 3001,
  [GUANGWU]: 3002,
  [DRAGON]: 3003,
  [SHUTONG]: 3004,
  [BAOQI]: 3005,
};

/** The feature that is checked before a link leads to a growth line's page. */
export const lineLinkIds: Readonly<Record<number, number>> = {
  ...lineFeatureIds,
  [SHUTONG]: lineAdvanceIds[SHUTONG],
  [BAOQI]: lineAdvanceIds[BAOQI],
};
