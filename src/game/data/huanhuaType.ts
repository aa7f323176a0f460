/** Looks that are collected apart from the growth lines. */
export const HuanhuaType = { TYPE_CLOAK: 100, TYPE_HORSE: 101, TYPE_PET: 102, TYPE_WING: 103, TYPE_KING: 104 } as const;
