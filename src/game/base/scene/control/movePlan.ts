import { EnumActionType } from '#engine/animation/animationDefine';
import { MMoveRule } from '#engine/scene/moveRule';
import { IsWithinExit } from '#game/data/mapExits';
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
const cellSize = 50;
/** A path that is longer than the direct one by more than this factor is replaced by a jump, if one is possible. */
const maxDetourFactor = 1.2;

/** In cells; the tables set it. */
export const JumpRange = () => MMoveRule.JUMP_MAX_DISTANCE[0] / cellSize;
export const CellCentre = ({ x, y }: Point): Point => ({ x: x * cellSize + 25, y: y * cellSize + 25 });
export const Distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y);
export const IsSame = (a: Point, b: Point) => a.x === b.x && a.y === b.y;
export const CanMove = ({ x, y }: Point) => Mgr.sceneMap.IsGridCanMove(x, y);
const ToPoints = (cells: [number, number][] | null): Point[] | null => cells?.map(([x, y]) => ({ x, y })) ?? null;
const IsInExit = (cell: Point) => Mgr.sceneMap.transferArr.some((gate) => IsWithinExit(gate, cell));

/** The server forbids leaps and flights with an escort cart, the royal seal or the sword of the last peak. */
export const MustStayOnFoot = () => Mgr.convoy.isHuSong || Mgr.kingneutral.HasSeal() || Mgr.sword.HoldsSword();

/** Plans a move to a cell. A run may end `near` cells before it. */
export function PlanMove(object: SceneActiveObject, target: Point, near: number, isFight: boolean): MovePlan {
  const plan: MovePlan = { type: RUN, path: null, pathLen: 0 };
  const map = Mgr.sceneMap;
  const start = object.GetGridPt();
  if (!CanMove(target)) target = map.oMapGrid.FixBlockPoint(start, target);
  let path: Point[] | null = null;
  if (map.IsSameConnectType(start, target) || !CanMove(target)) {
    path = ToPoints(map.FindPath(start, target));
    const direct = Math.abs(target.x - start.x) + Math.abs(target.y - start.y);
    const isLong = path && path.length - 1 > maxDetourFactor * direct;
    if (isLong && Distance(start, target) < JumpRange() && !MustStayOnFoot()) {
      const jump = JumpLine(start, target, JumpRange());
      // The server isn't told that a jump belongs to a fight, so a gate would take the player to another map.
      if (jump.length === 2 && !(isFight && IsInExit(jump[1]))) {
        path = jump;
        plan.type = JUMP;
      }
    }
  } else if (Distance(start, target) >= JumpRange()) {
    path = [target];
    plan.type = JUMP_FLY;
  } else {
    path = JumpLine(start, target, JumpRange());
    plan.type = JUMP;
    if (path.length < 2) {
      path = ToPoints(map.FindPath(start, target));
      plan.type = RUN;
    }
  }
  if (path && plan.type === RUN) {
    path = TrimPath(path, start, target, near);
    plan.pathLen = path.length;
    path = SmoothPath(path, CanMove);
  }
  plan.path = path?.map(CellCentre) ?? null;
  if (plan.type === RUN && plan.path?.length) plan.path[0] = { x: object.x, y: -object.y };
  return plan;
}

/** Leaves out the path's end if the player can act from `near` cells away, as talks and fights allow. */
function TrimPath(path: readonly Point[], start: Point, target: Point, near: number): Point[] {
  const left = [...path];
  if (left.length && IsSame(left[left.length - 1], start)) left.pop();
  for (let i = left.length - 2; i > 0 && Distance(left[i], target) <= near; i--) left.pop();
  return left;
}

/** Returns the begin of a straight line, and the farthest of its cells where an object can land. */
export function JumpLine(begin: Point, target: Point, range: number): Point[] {
  const line = ToPoints(Mgr.sceneMap.FindFlyPath(begin, target, range))!;
  while (line.length && !CanMove(line[line.length - 1])) line.pop();
  return line.length > 2 ? [line[0], line[line.length - 1]] : line;
}
