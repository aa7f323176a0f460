/** The bodies of what is gathered, numbered beyond those of the people. */
export const growths = { herb: 51, scroll: 52, snowHerb: 61 } as const;
export type Growth = keyof typeof growths;
