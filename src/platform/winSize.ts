/** The size for which screens are laid out. It always fits into the window, which may show more on one side. */
export const designSize = { width: 1334, height: 750 } as const;

/** The window in points of the stage. */
export const winSize: { width: number; height: number } = { ...designSize };
