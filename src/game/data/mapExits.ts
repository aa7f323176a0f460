import type { Point } from '#platform/point';
import type { Q_map_transfer } from './bean/maps';

/** True if a cell lies in the square around an exit in which players are sent to the next map. */
export const IsWithinExit = (exit: Q_map_transfer, { x, y }: Point): boolean =>
  Math.max(Math.abs(exit.q_tran_from_x - x), Math.abs(exit.q_tran_from_y - y)) <= exit.q_tran_from_range;
