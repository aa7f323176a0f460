/** Who waits for carts, by the number of his kind: one for each few levels. */
export const robbers = { from: 2911, to: 2926 } as const;
/** The numbers of their leaders are higher by so many. */
export const leads = 20;

export const IsRobber = (model: number): boolean => model >= robbers.from && model <= robbers.to + leads;
