import type { Point } from '#platform/point';

/** More than a map has columns. */
const orderPerRow = 10_000;

/** Drawing order of a cell: objects lower on the map are drawn over those above them. */
export const OrderAt = ({ x, y }: Point): number => x + y * orderPerRow;
