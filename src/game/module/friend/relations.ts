/** The lists of players, and the operations on them. */
export const EnumRelationType = {
  FRIEND_LIST: 1,
  BLACK_LIST: 2,
  STRANGER_LIST: 3,
  RECENT_LIST: 4,

  OPERATION_ADD: 1,
  OPERATION_DELETE: 2,

  OPERATION_RESULT_SUCCESS: 0,
  OPERATION_RESULT_FAILD: 1,
} as const;

/** Answers to an application for friendship. */
export const friendAnswers = { agree: 1, refuse: 2 } as const;
