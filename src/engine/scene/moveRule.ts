import { EnumActionType } from '#engine/animation/animationDefine';
import { MGameDefine } from '#engine/common/mGameDefine';
import { ToolMap } from '#engine/common/toolMap';
import { Fq } from '#engine/tool/fq';
import { ToolBase } from '#engine/tool/toolBase';
import type { Point } from '#platform/point';
import { FallHeight, FallScale, JumpHeight, JumpPart } from './jumpCurve';

const { STAND, RUN, JUMP, JUMP_FLY, JUMP_SKY2, BACKOUT, MOVEMOMENT, DOWNHILL } = EnumActionType;
const { GRID_WIDTH, GRID_HEIGHT } = MGameDefine;
const fallRate = 1.5;
/** A flight lasts so much longer than its length alone would take, in seconds. */
const flightExtra = 0.1;

/** Whoever is moved. Its y grows upward, as in the scene. */
export interface Mover extends Point {
  setPosition(x: number, y: number): void;
  /** Shows the figure above its ground point. */
  SetObjectHeightPos(height: number): void;
  SetScale(x: number, y: number): void;
  SetDirection(dir: number): void;
  OnMoveBegin(dir: number, kind: number): void;
  OnMoveEnterGird(cell: Point): void;
  /** A long flight begins another of its leaps. */
  ChangeFlyAction(): void;
  OnMoveEnd(dir: number, kind: number): void;
}

/** Everybody's way is measured in every frame, and `Math.hypot` is several times slower. */
const Length = (x: number, y: number) => Math.sqrt(x * x + y * y);
const Distance = (a: Point, b: Point) => Length(a.x - b.x, a.y - b.y);

/**
 * Carries one object along key points, frame by frame. It keeps the list that it is given and turns the points over to
 * the scene's upward y in place, so each object needs a list of its own.
 */
export class MMoveRule {
  static JUMP_SPEED_RATE = [2, 2];
  static JUMP_MAX_DISTANCE = [800, 1200];
  static JUMP_MAX_SPEED = 700;
  static MOVE_MAX_SPEED = 700;
  static BACKOUT_SPEED = 1000;
  /** Milliseconds that every jump takes; 0: as long as its length asks for. */
  static JUMP_TIME = 0;

  _pathList: Point[] | null = null;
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
  /** This flight's own; 0 when it is so short that it ends at once. */
  flySpeed = 0;

  constructor(readonly _object: Mover) {}

  Run(paths: Point[] | null): void {
    if (this._bCache || !paths?.length) return;
    this._Start(RUN, paths);
  }

  /** From the first point to the second. One jump may follow in the air; a flight is a jump of any length. */
  Jump(paths: Point[] | null, isFly = false): void {
    if (this._bCache) return;
    if (paths?.length !== 2) {
      Fq.Error('Moverule Jump path error !!!!!');
      return;
    }
    const before = this.nCurMoveActionType;
    if (before === JUMP_SKY2) return;
    const kind = isFly ? JUMP_FLY : before === JUMP ? JUMP_SKY2 : JUMP;
    this.nJumpStartHeight = kind === JUMP_SKY2 ? this.nCurJumpHeight : 0;
    this._flyCount = 0;
    this._Take(kind, paths);
    this._SetJump(paths);
    const length = this.nJumpDistance;
    if (isFly) this.flySpeed = Math.trunc(length / (length / MMoveRule.JUMP_MAX_SPEED + flightExtra));
    this.jumpSpeed = !isFly && MMoveRule.JUMP_TIME > 0 ? length / (MMoveRule.JUMP_TIME / 1000) : 0;
    paths.shift();
    if (before !== JUMP) this._object.SetObjectHeightPos(0);
    this._object.OnMoveBegin(this.nStartDir, kind);
  }

  /** Off a cliff: a hop, then down, out of sight. */
  DownHill(paths: Point[] | null): void {
    if (this._bCache) return;
    if (paths?.length !== 2) {
      Fq.Error('Moverule downhill path error !!!!!');
      return;
    }
    this._object.SetScale(1, 1);
    this.nJumpStartHeight = 0;
    this._Take(DOWNHILL, paths);
    this._SetJump(paths);
    this._object.SetObjectHeightPos(0);
    this._object.OnMoveBegin(this.nStartDir, DOWNHILL);
    this._object.SetObjectHeightPos(0);
  }

  /** Swiftly to a place, in no less than `mintime` seconds. */
  Fly(paths: Point[] | null, mintime = 0): void {
    if (this._bCache || !paths?.length) return;
    const fastest = MMoveRule.JUMP_MAX_SPEED;
    this.flySpeed = fastest;
    if (mintime) {
      const { x, y } = this._object;
      this.nJumpDistance = Math.hypot(paths[0].x - x, paths[0].y + y);
      this.flySpeed = Math.trunc(this.nJumpDistance / Math.max(this.nJumpDistance / fastest, mintime));
    }
    this._Start(MOVEMOMENT, paths);
  }

  /** Thrown back: what the owner does and where it looks stay as they are. */
  BackOut(paths: Point[] | null): void {
    if (this._bCache || !paths?.length) return;
    this._Take(BACKOUT, paths);
    this._object.SetObjectHeightPos(0);
  }

  private _Start(kind: number, paths: Point[]): void {
    this._Take(kind, paths);
    this._object.SetObjectHeightPos(0);
    this._object.OnMoveBegin(this.nStartDir, kind);
  }

  private _Take(kind: number, paths: Point[]): void {
    // One run after another is one movement: the frame in which they change must not stand still.
    const isGoingOn = kind === RUN && this.nCurMoveActionType === RUN && this._pathList !== null;
    if (!isGoingOn) this._lastRunTime = ToolBase.GetTimer();
    this.nCurMoveActionType = kind;
    this.nCurJumpHeight = 0;
    // Who runs on out of a jump is on the ground.
    this.oJumpStartPos = this.oJumpEndPos = null;
    this.nStartDir = this._StartDir(kind, paths);
    for (const point of paths) point.y = 0 - point.y;
    this._pathList = paths;
  }

  private _StartDir(kind: number, paths: readonly Point[]): number {
    if (kind === DOWNHILL) return ToolMap.CalcDirSlant(paths[1], paths[0]);
    if (kind === JUMP || kind === JUMP_FLY) return ToolMap.CalcDirSlant(paths[0], paths[1]);
    const { x, y } = this._object;
    return ToolMap.CalcDirSlant({ x, y: 0 - y }, paths[0]);
  }

  private _SetJump([start, end]: readonly Point[]): void {
    this.oJumpStartPos = start;
    this.oJumpEndPos = end;
    this.nJumpDistance = Distance(start, end);
  }

  private _Speed(): number {
    const { JUMP_SPEED_RATE, JUMP_MAX_SPEED, MOVE_MAX_SPEED, BACKOUT_SPEED } = MMoveRule;
    const run = Math.min(this._moveSpeed, MOVE_MAX_SPEED);
    switch (this.nCurMoveActionType) {
      case JUMP:
        return Math.min(this.jumpSpeed || run * JUMP_SPEED_RATE[0], JUMP_MAX_SPEED);
      case JUMP_SKY2:
        return Math.min(this.jumpSpeed || run * JUMP_SPEED_RATE[1], JUMP_MAX_SPEED);
      case DOWNHILL:
        return run * fallRate;
      case MOVEMOMENT:
      case JUMP_FLY:
        return this.flySpeed;
      case BACKOUT:
        return BACKOUT_SPEED;
      default:
        return run;
    }
  }

  /** Once a frame, with the scene's clock in milliseconds. */
  OnFrame(curTime: number): void {
    const path = this._pathList;
    if (!path) return;
    const object = this._object;
    // A move that began within this frame is younger than the frame's clock.
    const passed = Math.max(0, curTime - this._lastRunTime);
    this._lastRunTime = curTime;
    const speed = this._Speed();
    const isFlying = this.nCurMoveActionType === MOVEMOMENT || this.nCurMoveActionType === JUMP_FLY;
    const { x, y } = object;
    this._Advance(path, x, y, speed === 0 && isFlying ? Number.POSITIVE_INFINITY : (passed / 1000) * speed);
    this._Lift();
    const column = Math.trunc(object.x / GRID_WIDTH);
    const row = Math.trunc(-object.y / GRID_HEIGHT);
    if (column !== Math.trunc(x / GRID_WIDTH) || row !== Math.trunc(-y / GRID_HEIGHT))
      object.OnMoveEnterGird({ x: column, y: row });
    // The owner may have been sent elsewhere meanwhile.
    if (!path.length && this._pathList === path) this.StopMove();
  }

  /** Goes `step` pixels along the path; what is left at one key point is spent on the way to the next. */
  private _Advance(path: Point[], x: number, y: number, step: number): void {
    const object = this._object;
    let left = step;
    let passed: Point | null = null;
    while (path.length) {
      const next = path[0];
      const way = Length(next.x - x, next.y - y);
      if (left <= way) {
        if (way > 0) {
          x += ((next.x - x) * left) / way;
          y += ((next.y - y) * left) / way;
        }
        break;
      }
      left -= way;
      ({ x, y } = next);
      passed = next;
      path.shift();
    }
    if (passed && path.length) object.SetDirection(ToolMap.CalcDirByAngle(passed.x, passed.y, path[0].x, path[0].y));
    // Nobody stands in the map's very corner: such a place comes from a message without one.
    if (x !== 0 || y !== 0) object.setPosition(x, y);
  }

  private _Lift(): void {
    const end = this.oJumpEndPos;
    if (!end) return;
    const object = this._object;
    const whole = this.nJumpDistance;
    // Who stands behind the first point has only begun: he is in no leap before it.
    const left = Math.min(whole, Distance(object, end));
    if (this.nCurMoveActionType === DOWNHILL) {
      const scale = FallScale(whole, left);
      if (scale < 1) object.SetScale(scale, scale);
      this.nCurJumpHeight = FallHeight(whole, left);
    } else {
      const part = JumpPart(whole, left);
      if (part && part !== this._flyCount) {
        if (this._flyCount) object.ChangeFlyAction();
        this._flyCount = part;
      }
      this.nCurJumpHeight = JumpHeight(whole, left, this.nJumpStartHeight, MMoveRule.JUMP_MAX_DISTANCE[0]);
    }
    object.SetObjectHeightPos(this.nCurJumpHeight);
  }

  StopMove(notify = true): void {
    const kind = this.nCurMoveActionType;
    this.Clear();
    if (notify) this._object.OnMoveEnd(-1, kind);
    // Who has fallen stays below; who has leapt on from within the callback is up there already.
    if (kind !== DOWNHILL && !this._pathList) this._object.SetObjectHeightPos(0);
  }

  /** Forgets the move; the owner hears nothing. */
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

  /** To the middle of a cell. */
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
