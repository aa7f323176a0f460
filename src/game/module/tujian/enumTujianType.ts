/** The two albums. */
export const EnumTujianType = { TYPE_YW: 1, TYPE_KF: 2 } as const;
