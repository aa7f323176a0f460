// The shader of breathing figures and world/content, which writes the strip below their pictures, agree on these.

/** The moment of the breath at which the eyes are shut, from 0 to 1. */
export const eyesShutMoment = 0.6;
/**
 * How far shut eyes can reach from their middle, across and down, in shares of the texture. They are in the middle of
 * the strip's right half, which is half as wide as the texture, and 1/9 of its height.
 */
export const maxEyesReach = [0.24, 0.05] as const;
/** The strip's first rows are clear, since the picture's last row is interpolated with them. */
export const clearRows = 2;
