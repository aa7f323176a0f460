/** The two monster albums: of the open maps, and of cross-server maps. */
export const EnumTujianType = { TYPE_YW: 1, TYPE_KF: 2 } as const;
