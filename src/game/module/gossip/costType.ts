/** How something missed is fetched. */
export const CostType = { FREE: 0, GOLD: 1 } as const;
