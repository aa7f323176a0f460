/** In seconds: so long who has fallen may choose how he gets up. */
export const timeToChoose = 15;
