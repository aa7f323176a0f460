import { EnumActionType } from '#engine/animation/animationDefine';
import { MGameDefine } from '#engine/common/mGameDefine';
import { ToolMap } from '#engine/common/toolMap';
import { Fq } from '#engine/tool/fq';
import { ToolBase } from '#engine/tool/toolBase';
import type { Point } from '#platform/point';
import { FallHeight, FallScale, FlightSeconds, JumpHeight, LeapsLeft } from './jumpCurve';

const { STAND, RUN, JUMP, JUMP_FLY, JUMP_SKY2, BACKOUT, MOVEMOMENT, DOWNHILL } = EnumActionType;
const { GRID_WIDTH, GRID_HEIGHT } = MGameDefine;
const fallSpeedFactor = 1.5;

/** The object that is moved. Its y grows upward, as in the scene. */
export interface MovedObject extends Point {
  setPosition(x: number, y: number): void;
  /** Shows the figure above its ground point. */
  SetObjectHeightPos(height: number): void;
  SetScale(x: number, y: number): void;
  SetDirection(dir: number): void;
  OnMoveBegin(dir: number, actionType: number): void;
  OnMoveEnterGird(cell: Point): void;
  /** The next leap of a long flight begins. */
  ChangeFlyAction(): void;
  OnMoveEnd(dir: number, actionType: number): void;
}

/** Called for every moving object in every frame. `Math.hypot` is several times slower. */
const Length = (x: number, y: number) => Math.sqrt(x * x + y * y);
const Distance = (a: Point, b: Point) => Length(a.x - b.x, a.y - b.y);

/**
 * Moves one object along a path, frame by frame. It keeps the list that it is given, and changes its points to the
 * scene's upward y, so each object needs a list of its own.
 */
export class MMoveRule {
  static JUMP_SPEED_RATE = [2, 2];
  static JUMP_MAX_DISTANCE = [800, 1200];
  static JUMP_MAX_SPEED = 700;
  static MOVE_MAX_SPEED = 700;
  static BACKOUT_SPEED = 1000;
  /** Duration of every jump in milliseconds; 0 if it depends on the length. */
  static JUMP_TIME = 0;

  _pathList: Point[] | null = null;
  /** The path along which the object was last moved. A path that has just come isn't shown yet. */
  shownPath: readonly Point[] | null = null;
  _lastRunTime = 0;
  _moveSpeed = 210;
  _bCache = false;
  _flyCount = 0;
  nCurMoveActionType: number = STAND;
  nStartDir = -1;
  nJumpDistance = 0;
  nJumpStartHeight = 0;
  nCurJumpHeight = 0;
  oJumpStartPos: Point | null = null;
  oJumpEndPos: Point | null = null;
  jumpSpeed = 0;
  /** Speed of the current flight; 0 if it is so short that it ends at once. */
  flySpeed = 0;

  constructor(readonly _object: MovedObject) {}

  Run(paths: Point[] | null): void {
    if (this._bCache || !paths?.length) return;
    this._StartOnGround(RUN, paths);
  }

  /** Jumps from the first point to the second. Another jump may follow in the air. A flight is a jump of any length. */
  Jump(paths: Point[] | null, isFly = false): void {
    if (this._bCache) return;
    if (paths?.length !== 2) {
      Fq.Error('Moverule Jump path error !!!!!');
      return;
    }
    const before = this.nCurMoveActionType;
    if (before === JUMP_SKY2) return;
    const actionType = isFly ? JUMP_FLY : before === JUMP ? JUMP_SKY2 : JUMP;
    this.nJumpStartHeight = actionType === JUMP_SKY2 ? this.nCurJumpHeight : 0;
    this._flyCount = 0;
    this._SetPath(actionType, paths);
    this._SetJumpEnds(paths);
    const length = this.nJumpDistance;
    if (isFly) this.flySpeed = Math.trunc(length / FlightSeconds(length, MMoveRule.JUMP_MAX_SPEED));
    this.jumpSpeed = !isFly && MMoveRule.JUMP_TIME > 0 ? length / (MMoveRule.JUMP_TIME / 1000) : 0;
    paths.shift();
    if (before !== JUMP) this._object.SetObjectHeightPos(0);
    this._object.OnMoveBegin(this.nStartDir, actionType);
  }

  /** Falls off a cliff: a short jump, then down and out of sight. */
  DownHill(paths: Point[] | null): void {
    if (this._bCache) return;
    if (paths?.length !== 2) {
      Fq.Error('Moverule downhill path error !!!!!');
      return;
    }
    this._object.SetScale(1, 1);
    this.nJumpStartHeight = 0;
    this._SetPath(DOWNHILL, paths);
    this._SetJumpEnds(paths);
    this._object.SetObjectHeightPos(0);
    this._object.OnMoveBegin(this.nStartDir, DOWNHILL);
    this._object.SetObjectHeightPos(0);
  }

  /** Moves quickly to a place, but takes at least `mintime` seconds. */
  Fly(paths: Point[] | null, mintime = 0): void {
    if (this._bCache || !paths?.length) return;
    const maxSpeed = MMoveRule.JUMP_MAX_SPEED;
    this.flySpeed = maxSpeed;
    if (mintime) {
      const { x, y } = this._object;
      this.nJumpDistance = Math.hypot(paths[0].x - x, paths[0].y + y);
      this.flySpeed = Math.trunc(this.nJumpDistance / Math.max(this.nJumpDistance / maxSpeed, mintime));
    }
    this._StartOnGround(MOVEMOMENT, paths);
  }

  /** Throws the object back. Its action and direction stay the same. */
  BackOut(paths: Point[] | null): void {
    if (this._bCache || !paths?.length) return;
    this._SetPath(BACKOUT, paths);
    this._object.SetObjectHeightPos(0);
  }

  private _StartOnGround(actionType: number, paths: Point[]): void {
    this._SetPath(actionType, paths);
    this._object.SetObjectHeightPos(0);
    this._object.OnMoveBegin(this.nStartDir, actionType);
  }

  private _SetPath(actionType: number, paths: Point[]): void {
    // A run that replaces another keeps its time, or the object would stand still for a frame.
    const isStillRunning = actionType === RUN && this.nCurMoveActionType === RUN && this._pathList !== null;
    if (!isStillRunning) this._lastRunTime = ToolBase.GetTimer();
    this.nCurMoveActionType = actionType;
    this.nCurJumpHeight = 0;
    // After a jump, any other movement is on the ground.
    this.oJumpStartPos = this.oJumpEndPos = null;
    this.nStartDir = this._GetStartDir(actionType, paths);
    for (const point of paths) point.y = 0 - point.y;
    this._pathList = paths;
  }

  private _GetStartDir(actionType: number, paths: readonly Point[]): number {
    if (actionType === DOWNHILL) return ToolMap.CalcDirSlant(paths[1], paths[0]);
    if (actionType === JUMP || actionType === JUMP_FLY) return ToolMap.CalcDirSlant(paths[0], paths[1]);
    const { x, y } = this._object;
    return ToolMap.CalcDirSlant({ x, y: 0 - y }, paths[0]);
  }

  private _SetJumpEnds([start, end]: readonly Point[]): void {
    this.oJumpStartPos = start;
    this.oJumpEndPos = end;
    this.nJumpDistance = Distance(start, end);
  }

  private _GetSpeed(): number {
    const { JUMP_SPEED_RATE, JUMP_MAX_SPEED, MOVE_MAX_SPEED, BACKOUT_SPEED } = MMoveRule;
    const runSpeed = Math.min(this._moveSpeed, MOVE_MAX_SPEED);
    switch (this.nCurMoveActionType) {
      case JUMP:
        return Math.min(this.jumpSpeed || runSpeed * JUMP_SPEED_RATE[0], JUMP_MAX_SPEED);
      case JUMP_SKY2:
        return Math.min(this.jumpSpeed || runSpeed * JUMP_SPEED_RATE[1], JUMP_MAX_SPEED);
      case DOWNHILL:
        return runSpeed * fallSpeedFactor;
      case MOVEMOMENT:
      case JUMP_FLY:
        return this.flySpeed;
      case BACKOUT:
        return BACKOUT_SPEED;
      default:
        return runSpeed;
    }
  }

  /** Called once a frame, with the scene's clock in milliseconds. */
  OnFrame(curTime: number): void {
    const path = this._pathList;
    if (!path) return;
    this.shownPath = path;
    const object = this._object;
    // A movement that began within this frame is younger than the frame's time.
    const passed = Math.max(0, curTime - this._lastRunTime);
    this._lastRunTime = curTime;
    const speed = this._GetSpeed();
    const isFlying = this.nCurMoveActionType === MOVEMOMENT || this.nCurMoveActionType === JUMP_FLY;
    const { x, y } = object;
    this._MoveAlongPath(path, x, y, speed === 0 && isFlying ? Number.POSITIVE_INFINITY : (passed / 1000) * speed);
    this._UpdateHeight();
    const column = Math.trunc(object.x / GRID_WIDTH);
    const row = Math.trunc(-object.y / GRID_HEIGHT);
    if (column !== Math.trunc(x / GRID_WIDTH) || row !== Math.trunc(-y / GRID_HEIGHT))
      object.OnMoveEnterGird({ x: column, y: row });
    // A callback may have set another path.
    if (!path.length && this._pathList === path) this.StopMove();
  }

  /** Moves `step` pixels along the path, over as many of its points as that reaches. */
  private _MoveAlongPath(path: Point[], x: number, y: number, step: number): void {
    const object = this._object;
    let left = step;
    let passed: Point | null = null;
    while (path.length) {
      const next = path[0];
      const distance = Length(next.x - x, next.y - y);
      if (left <= distance) {
        if (distance > 0) {
          x += ((next.x - x) * left) / distance;
          y += ((next.y - y) * left) / distance;
        }
        break;
      }
      left -= distance;
      ({ x, y } = next);
      passed = next;
      path.shift();
    }
    if (passed && path.length) object.SetDirection(ToolMap.CalcDirByAngle(passed.x, passed.y, path[0].x, path[0].y));
    // The map's corner is never a real position: it comes from messages without one.
    if (x !== 0 || y !== 0) object.setPosition(x, y);
  }

  private _UpdateHeight(): void {
    const end = this.oJumpEndPos;
    if (!end) return;
    const object = this._object;
    const jumpLength = this.nJumpDistance;
    // The object may still be behind the first point, which must not count as an earlier leap.
    const leftLength = Math.min(jumpLength, Distance(object, end));
    if (this.nCurMoveActionType === DOWNHILL) {
      const scale = FallScale(jumpLength, leftLength);
      if (scale < 1) object.SetScale(scale, scale);
      this.nCurJumpHeight = FallHeight(jumpLength, leftLength);
    } else {
      const leapsLeft = LeapsLeft(jumpLength, leftLength);
      if (leapsLeft && leapsLeft !== this._flyCount) {
        if (this._flyCount) object.ChangeFlyAction();
        this._flyCount = leapsLeft;
      }
      this.nCurJumpHeight = JumpHeight(jumpLength, leftLength, this.nJumpStartHeight, MMoveRule.JUMP_MAX_DISTANCE[0]);
    }
    object.SetObjectHeightPos(this.nCurJumpHeight);
  }

  StopMove(notify = true): void {
    const actionType = this.nCurMoveActionType;
    this.Clear();
    if (notify) this._object.OnMoveEnd(-1, actionType);
    // After a fall it stays below. If the callback has started another jump, that sets the height.
    if (actionType !== DOWNHILL && !this._pathList) this._object.SetObjectHeightPos(0);
  }

  /** Ends the movement without a callback. */
  Clear(): void {
    this.nStartDir = 0;
    this.nJumpDistance = 0;
    this.nJumpStartHeight = 0;
    this.nCurJumpHeight = 0;
    this.nCurMoveActionType = STAND;
    this._pathList = null;
    this._lastRunTime = 0;
    this.oJumpStartPos = null;
    this.oJumpEndPos = null;
  }

  IsMoving(): boolean {
    return this._pathList !== null;
  }

  /** Puts the object into the middle of a cell. */
  SetGridPt(pt: Point): void {
    this._object.x = pt.x * GRID_WIDTH + GRID_WIDTH / 2;
    this._object.y = -(pt.y * GRID_HEIGHT + GRID_HEIGHT / 2);
  }

  /** In the scene's coordinates. */
  SetPixPt(pt: Point): void {
    this._object.x = pt.x;
    this._object.y = pt.y;
  }

  SetMoveSpeed(speed: number): void {
    this._moveSpeed = speed;
  }

  OnRecycle(): void {
    this.Clear();
    this._bCache = true;
  }

  OnRevert(): void {
    this._bCache = false;
  }
}
