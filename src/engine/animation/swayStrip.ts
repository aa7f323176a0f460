// The shader of breathing figures and world/content, which writes the strip below their pictures, agree on these.

/** The moment of the breath at which the eyes are shut, from 0 to 1. */
export const eyesShutMoment = 0.6;
/** The strip's first rows are clear, since the picture's last row is interpolated with them. */
export const clearRows = 2;
