/** The size for which screens are laid out. It always fits into the window, which may show more on one side. */
export const designSize = { width: 1334, height: 750 } as const;

/** The window in points of the stage. */
export const winSize: { width: number; height: number } = { ...designSize };

/** What a phone's notch and round corners may cover at the window's left and right edge, in points of the stage. */
export const safeArea = { left: 0, right: 0 };
