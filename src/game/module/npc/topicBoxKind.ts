/** To claim something, or to gather it. */
export const ENUM_TOPICBOX = { LINGQU: 0, CAIJI: 1 } as const;
