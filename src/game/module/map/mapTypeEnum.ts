/** The pages of the map window. */
export const MapTypeEnum = { TYPE_WORLD: 0, TYPE_AREA: 1 } as const;
