import type { Point } from '#platform/point';

const row = 10_000;

/** Drawing order of a cell: objects lower on the map are drawn over those above them. */
export const OrderAt = ({ x, y }: Point): number => x + y * row;
