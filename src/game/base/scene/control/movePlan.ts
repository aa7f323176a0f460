import { EnumActionType } from '#engine/animation/animationDefine';
import { ToolMap } from '#engine/common/toolMap';
import { VisitLineCells } from '#engine/scene/cellLine';
import { MMoveRule } from '#engine/scene/moveRule';
import { Mgr } from '#game/main/mgr';
import type { Point } from '#platform/point';
import type { SceneActiveObject } from '../obj/sceneActiveObject';
import { SmoothPath } from './smoothPath';

/** A planned move of an object to a cell of its map. */
export interface MovePlan {
  /** `RUN`, `JUMP`, or `JUMP_FLY` for a flight that the server carries out. */
  type: number;
  /** In map pixels; null or empty if the target can't be reached. */
  path: Point[] | null;
  pathLen: number;
}

const { RUN, JUMP, JUMP_FLY } = EnumActionType;
const { CalcDistance } = ToolMap;
/** A path that is longer than the direct one by more than this factor is replaced by a jump, if one is possible. */
const maxDetourFactor = 1.2;

/** In cells; the tables set it. */
export const JumpRange = () => MMoveRule.JUMP_MAX_DISTANCE[0] / ToolMap.dgw;
export const CellCentre = ({ x, y }: Point): Point => ToolMap.GridPt2PixPt(x, y, true);
export const IsSame = (a: Point, b: Point) => a.x === b.x && a.y === b.y;
export const CanMove = ({ x, y }: Point) => Mgr.sceneMap.IsGridCanMove(x, y);
const ToPoints = (cells: [number, number][] | null): Point[] | null => cells?.map(([x, y]) => ({ x, y })) ?? null;

/** So near to an exit the server may take a player to the next map. How near exactly is known to the server alone. */
const exitRangeCells = 2;
/** `q_tran_type` of a jump point, which begins at exactly one cell. */
const jumpPointType = 1;
export const IsInExit = ({ x, y }: Point): boolean =>
  Mgr.sceneMap.transferArr.some(
    ({ q_tran_from_x, q_tran_from_y, q_tran_type }) =>
      Math.max(Math.abs(q_tran_from_x - x), Math.abs(q_tran_from_y - y)) <=
      (q_tran_type === jumpPointType ? 0 : exitRangeCells),
  );

/** True for cells where a player can stand without being taken to another map. */
export const IsOpenGround = (cell: Point): boolean => CanMove(cell) && !IsInExit(cell);

/**
 * Returns the object's cell. If it has stopped while cutting a corner, it stands on a closed cell, which belongs to no
 * area: then it is the nearest open one beside that.
 */
export function OpenCellOf(object: SceneActiveObject): Point {
  const cell = object.GetGridPt();
  if (CanMove(cell)) return cell;
  const DistanceTo = (side: Point) => Math.hypot(CellCentre(side).x - object.x, CellCentre(side).y + object.y);
  const sides = [-1, 1].flatMap((by) => [
    { x: cell.x + by, y: cell.y },
    { x: cell.x, y: cell.y + by },
  ]);
  return sides.filter(CanMove).sort((a, b) => DistanceTo(a) - DistanceTo(b))[0] ?? cell;
}

/**
 * Plans a move to a cell. A run may end `near` cells before it, and leads around `avoided` cells if it can. Without
 * `mayFly`, it ends as near to an island as it can.
 */
export function PlanMove(
  object: SceneActiveObject,
  target: Point,
  near: number,
  isFight: boolean,
  avoided: readonly Point[],
  mayFly = true,
): MovePlan {
  const map = Mgr.sceneMap;
  const start = object.GetGridPt();
  const openStart = OpenCellOf(object);
  if (!CanMove(target)) target = map.oMapGrid.FixBlockPoint(openStart, target);
  // A jump point also catches players who jump over it, but not those who fly.
  const isJumpFree = VisitLineCells(start, target, (x, y) => !avoided.some((one) => IsSame(one, { x, y })));
  const isInReach = isJumpFree && CalcDistance(start, target) < JumpRange();
  const isConnected = map.IsSameConnectType(openStart, target) || !CanMove(target);
  const mayLeap = !Mgr.convoy.isHuSong;
  if (!isConnected && !isInReach && mayLeap && mayFly)
    return { type: JUMP_FLY, path: [CellCentre(target)], pathLen: 0 };
  const FindPath = () => ToPoints(map.FindPath(start, target, avoided));
  let path = isConnected ? FindPath() : null;
  const direct = Math.abs(target.x - start.x) + Math.abs(target.y - start.y);
  const isDetour = !!path && path.length - 1 > maxDetourFactor * direct;
  if (isInReach && mayLeap && (!isConnected || isDetour)) {
    const jump = JumpLine(openStart, target, JumpRange());
    // The server isn't told that a jump belongs to a fight, so an exit would take the player to another map.
    if (jump.length === 2 && !(isConnected && isFight && IsInExit(jump[1])))
      return { type: JUMP, path: jump.map(CellCentre), pathLen: 0 };
  }
  if (!isConnected) path = FindPath();
  if (!path) return { type: RUN, path, pathLen: 0 };
  path = TrimPath(path, start, target, near);
  // A slanting line could touch the corner of a cell beside it.
  const IsBeside = (a: Point, b: Point) => Math.abs(a.x - b.x) <= 1 && Math.abs(a.y - b.y) <= 1;
  const IsFree = (cell: Point) => CanMove(cell) && !avoided.some((one) => IsBeside(one, cell));
  const corners = SmoothPath(path, IsFree).map(CellCentre);
  if (corners.length) corners[0] = { x: object.x, y: -object.y };
  return { type: RUN, path: corners, pathLen: path.length };
}

/**
 * Leaves out the path's end if the player can act from `near` cells away, as talks and fights allow. If possible, the
 * rest doesn't end in an exit, which would take the player to another map.
 */
function TrimPath(path: readonly Point[], start: Point, target: Point, near: number): Point[] {
  const left = [...path];
  if (left.length && IsSame(left[left.length - 1], start)) left.pop();
  let { length } = left;
  for (let i = length - 2; i > 0 && CalcDistance(left[i], target) <= near; i--) if (!IsInExit(left[i])) length = i + 1;
  return left.slice(0, length);
}

/** Returns the begin of a straight line, and the farthest of its cells where an object can land. */
export function JumpLine(begin: Point, target: Point, range: number, CanLand = CanMove): Point[] {
  const line = ToPoints(Mgr.sceneMap.FindFlyPath(begin, target, range))!;
  while (line.length && !CanLand(line[line.length - 1])) line.pop();
  return line.length > 2 ? [line[0], line[line.length - 1]] : line;
}
