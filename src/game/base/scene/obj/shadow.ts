/** Shadows lie below everybody in their layer. */
export const shadowOrder = -100;
export const shadowUrl = 'public/image/shadow.png';
