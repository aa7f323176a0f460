/** In letters, on both sides: of a new role, and of what a card makes of it. */
export const nameLength = { least: 2, most: 8 };
