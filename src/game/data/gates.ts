import type { Point } from '#platform/point';
import type { Q_map_transfer } from './bean/maps';

/** Whether a cell lies in the square from which a gate takes who has come for it. */
export const IsWithinGate = (gate: Q_map_transfer, { x, y }: Point): boolean =>
  Math.max(Math.abs(gate.q_tran_from_x - x), Math.abs(gate.q_tran_from_y - y)) <= gate.q_tran_from_range;
