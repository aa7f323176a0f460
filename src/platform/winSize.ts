/** What every screen is laid out for: all of it always fits, and the longer side shows more. */
export const design = { width: 1334, height: 750 } as const;

/** The window in points of the stage. */
export const winSize: { width: number; height: number } = { ...design };
