/** Body numbers of what players gather; they follow those of the NPCs. */
export const gatherableBodies = { herb: 51, scroll: 52, snowHerb: 61, charcoal: 62 } as const;
export type Gatherable = keyof typeof gatherableBodies;
