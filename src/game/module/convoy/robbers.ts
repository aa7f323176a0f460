/** Monster models of robbers: one for each few levels. */
export const robbers = { from: 2911, to: 2926 } as const;
/** A robber chief's model is higher than its robbers' by this. */
export const leads = 20;

export const IsRobber = (model: number): boolean => model >= robbers.from && model <= robbers.to + leads;
