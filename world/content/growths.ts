/** The bodies of what is gathered, numbered on from those of the people. */
export const growths = { herb: 9, scroll: 10 } as const;
export type Growth = keyof typeof growths;
