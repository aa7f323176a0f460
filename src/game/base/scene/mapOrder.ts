import type { Point } from '#platform/point';

const row = 10_000;

/** Who stands lower on the map stands before the others; the place is a cell's. */
export const OrderAt = ({ x, y }: Point): number => x + y * row;
