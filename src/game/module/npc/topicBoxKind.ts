/** What `TopicBoxExt` shows a countdown for: claiming a reward (`LINGQU`), or gathering (`CAIJI`). */
export const ENUM_TOPICBOX = { LINGQU: 0, CAIJI: 1 } as const;
