/** Types of looks that don't belong to a growth line. */
export const HuanhuaType = { TYPE_CLOAK: 100, TYPE_HORSE: 101, TYPE_PET: 102, TYPE_WING: 103, TYPE_KING: 104 } as const;
