/** Shadows are drawn below all figures of their layer. */
export const shadowOrder = -100;
export const shadowUrl = 'public/image/shadow.png';
