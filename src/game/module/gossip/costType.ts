/** How the player pays for a missed reward. */
export const CostType = { FREE: 0, GOLD: 1 } as const;
