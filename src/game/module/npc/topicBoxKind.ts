/** What the ring is for: claiming a reward, or gathering something. */
export const ENUM_TOPICBOX = { LINGQU: 0, CAIJI: 1 } as const;
