import { EnumActionType } from '#engine/animation/animationDefine';
import { MMoveRule } from '#engine/scene/moveRule';
import { TimerUtil } from '#engine/utils/timerUtil';
import { CustomControl } from '#game/base/input/customControl';
import { Q_map } from '#game/data/bean/maps';
import { EnumResline } from '#game/data/enumResline';
import { IsWithinGate } from '#game/data/gates';
import { daring, KindOfMap } from '#game/data/mapKinds';
import { Mgr } from '#game/main/mgr';
import type { Point } from '#platform/point';
import type { SceneActiveObject } from '../obj/sceneActiveObject';
import { AutoPathParam, AutoPathParamNONE } from './autoPathParam';
import { SmoothPath } from './smoothPath';
import { ReadTaskPath, type TaskStep } from './taskPath';

interface Plan {
  type: number;
  /** Map pixels; null or empty when there is no way. */
  path: Point[] | null;
  pathLen: number;
}

const { RUN, JUMP, JUMP_FLY, JUMP_SKY2, MOVEMOMENT, DEAD } = EnumActionType;
const airborne: readonly number[] = [JUMP, JUMP_FLY, JUMP_SKY2, MOVEMOMENT];
const cellSize = 50;
/** In cells; the tables set it. */
const JumpRange = () => MMoveRule.JUMP_MAX_DISTANCE[0] / cellSize;
/** A way so much longer than the direct one is jumped, where a jump fits. */
const detour = 1.2;
const sendLock = 300;
/** In milliseconds: so long the world's word on a leap may take. */
const longestAsked = 2000;
const flightTime = 0.6;

const Centre = ({ x, y }: Point): Point => ({ x: x * cellSize + 25, y: y * cellSize + 25 });
const Distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y);
const IsSame = (a: Point, b: Point) => a.x === b.x && a.y === b.y;
const PointsOf = (cells: [number, number][] | null): Point[] | null => cells?.map(([x, y]) => ({ x, y })) ?? null;
/** The world's gates ask the same. */
const IsOpenOnFoot = (map: number) =>
  Mgr.player.mainPlayer.attributeData.level + daring >= (Q_map.Get(map)?.q_map_min_level ?? 0);
const CanMove = ({ x, y }: Point) => Mgr.sceneMap.IsGridCanMove(x, y);
const IsInGate = (cell: Point) => Mgr.sceneMap.transferArr.some((gate) => IsWithinGate(gate, cell));

/** With a cart, the royal seal or the sword of the last peak the world lets nobody leap or fly. */
const IsOnFoot = () => Mgr.convoy.isHuSong || Mgr.kingneutral.HasSeal() || Mgr.sword.HasSword();

/** Decides how its object gets to a place: on foot, in one jump, or by a flight that the server carries out. */
export class AutoPathControl {
  oCo: SceneActiveObject | null = null;
  /** Null: no walk. Points: a way to be handed over. Empty: the walk is under way. */
  aMovePaths: Point[] | null = null;
  bAutoPath = false;
  oAutoParam: AutoPathParam | null = null;
  flyParam: AutoPathParam | null = null;
  /** What was ordered in the air. */
  private _onLanding: (() => void) | null = null;
  nMoveLockTime = -1;
  /** When the world was asked for a leap that it hasn't told of yet. */
  leapAsked = 0;
  bDispose = false;
  /** Long ways are flown. */
  isCrossFly = false;
  readonly FLY_DISTANCE = 15;

  // The way over several maps, or along a task's own steps
  mapCrossPath: number[] | null = null;
  targetMapId = 0;
  targetPos: Point | null = null;
  autoMapParam: AutoPathParam | null = null;
  taskMovePath: TaskStep[] | null = null;

  StartControl(tar: SceneActiveObject): void {
    this.oCo = tar;
  }

  ReleaseControl(): void {
    this.Dispose();
  }

  Dispose(): void {
    this.oCo = null;
    this.StopAutoPath();
    this.bDispose = true;
  }

  SetMoveSendLock(): void {
    this.nMoveLockTime = TimerUtil.GetTimer() + sendLock;
  }

  ClearMoveSendLock(): void {
    this.nMoveLockTime = -1;
  }

  IsMoveSendLock(): boolean {
    return this.nMoveLockTime > TimerUtil.GetTimer() || this.isTakingOff;
  }

  /** Whatever the world heard now would make him leap twice, or put him back: it waits for the landing. */
  get isTakingOff(): boolean {
    return TimerUtil.GetTimer() < this.leapAsked + longestAsked;
  }

  private get _isOnLongWay(): boolean {
    return !!this.targetMapId || !!this.taskMovePath;
  }

  get isUnderWay(): boolean {
    return !!this.aMovePaths || this._isOnLongWay || !!this.oCo?.IsMoving();
  }

  /** His way leads to somebody. */
  get isMeeting(): boolean {
    if (!this.oCo?.IsMoving()) return false;
    const end = (this.aMovePaths && this.oAutoParam) ?? (this._isOnLongWay ? this.autoMapParam : null);
    return !!end?.isMeeting;
  }

  private get _cell(): Point {
    return this.oCo!.GetGridPt();
  }

  // Planning

  CalcMovePath(topt: Point, neardis = 0, isFight = false): Plan {
    const plan: Plan = { type: RUN, path: null, pathLen: 0 };
    const map = Mgr.sceneMap;
    const start = this._cell;
    if (!CanMove(topt)) topt = map.oMapGrid.FixBlockPoint(start, topt);
    let path: Point[] | null = null;
    if (map.IsSameConnectType(start, topt) || !CanMove(topt)) {
      path = PointsOf(map.FindPath(start, topt));
      const direct = Math.abs(topt.x - start.x) + Math.abs(topt.y - start.y);
      const isLong = path && path.length - 1 > detour * direct;
      if (isLong && Distance(start, topt) < JumpRange() && !IsOnFoot()) {
        const jump = this._GetFlyPath(start, topt, JumpRange());
        // Only of a run is the world told that it is one of a fight: after a jump the gate would take him.
        if (jump.length === 2 && !(isFight && IsInGate(jump[1]))) {
          path = jump;
          plan.type = JUMP;
        }
      }
    } else if (Distance(start, topt) >= JumpRange()) {
      path = [topt];
      plan.type = JUMP_FLY;
    } else {
      path = this._GetFlyPath(start, topt, JumpRange());
      plan.type = JUMP;
      if (path.length < 2) {
        path = PointsOf(map.FindPath(start, topt));
        plan.type = RUN;
      }
    }
    if (path && plan.type === RUN) {
      path = this._Shorten(path, start, topt, neardis);
      plan.pathLen = path.length;
      path = SmoothPath(path, CanMove);
    }
    plan.path = path?.map(Centre) ?? null;
    if (plan.type === RUN && plan.path?.length) plan.path[0] = { x: this.oCo!.x, y: -this.oCo!.y };
    return plan;
  }

  /** Leaves out what needn't be walked: the player talks and fights from some cells away. */
  private _Shorten(path: readonly Point[], start: Point, target: Point, neardis: number): Point[] {
    const left = [...path];
    if (left.length && IsSame(left[left.length - 1], start)) left.pop();
    if (this.targetMapId && this.targetPos && this.targetMapId !== Mgr.sceneMap.nMapId) return left;
    for (let i = left.length - 2; i > 0 && Distance(left[i], target) <= neardis; i--) left.pop();
    return left;
  }

  /** From the start to the farthest cell of the straight line where one can land. */
  _GetFlyPath(begin: Point, topt: Point, jumpDis: number): Point[] {
    const line = PointsOf(Mgr.sceneMap.FindFlyPath(begin, topt, jumpDis))!;
    while (line.length && !CanMove(line[line.length - 1])) line.pop();
    return line.length > 2 ? [line[0], line[line.length - 1]] : line;
  }

  // Going

  /** He has something to do elsewhere: whom he fights would draw him back. */
  private _TurnAway(): void {
    if (this._IsMain()) Mgr.mainPlayer!.oCtrlAutoFight?.ClearLockAutoAttackTarget();
  }

  RunToPt(topt: Point, param: AutoPathParam | null = null, isFight = false): void {
    // What lies on the map that he leaves is nowhere on the next.
    if (this._IsMain() && Mgr.sceneMap.bChangingState) return;
    if (!this._IsFree()) {
      if (this.oCo!.nCurActionType !== DEAD) this._onLanding = () => this.RunToPt(topt, param, isFight);
      return;
    }
    this._onLanding = null;
    if (param?.nType) this._TurnAway();
    if (IsSame(topt, this._cell)) {
      this._End(() => param?.Execute());
      return;
    }
    if (this._IsMain()) Mgr.map.bFight = isFight;
    const { type, path } = this.CalcMovePath(topt, param?.GetNearDis() ?? 0, isFight);
    this.oAutoParam = null;
    if (type === RUN || IsOnFoot()) {
      if (!path) return;
      this.oAutoParam = param;
      this.ExcutePath(path.slice(1), false);
    } else if (type === JUMP) {
      if (!path) return;
      this.oAutoParam = param;
      this.ExcuteJump(path);
    } else this._Fly(topt, param);
  }

  JumpToPt(topt: Point, param: AutoPathParam | null = null): void {
    if (!this._IsFree()) {
      if (this.oCo!.nCurActionType !== DEAD) this._onLanding = () => this.JumpToPt(topt, param);
      return;
    }
    this._onLanding = null;
    const start = this._cell;
    if (IsSame(topt, start)) {
      param?.Execute();
      return;
    }
    this.oAutoParam = null;
    if (this._IsMain()) Mgr.map.bFight = false;
    if (this.isCrossFly && Distance(start, topt) > this.FLY_DISTANCE) {
      this._Fly(topt, param);
      return;
    }
    const line = this._GetFlyPath(start, topt, JumpRange());
    if (!line.length) return;
    this.oAutoParam = param;
    this.ExcuteJump(line.map(Centre));
  }

  private _Fly(topt: Point, param: AutoPathParam | null): void {
    // The server carries the local player: nobody else may send him anywhere.
    if (!this._IsMain()) return;
    this.aMovePaths = [];
    this.oAutoParam = param;
    Mgr.map.SendReqSameMapFlyMoveMessage(Centre(topt));
  }

  ExcutePath(path: Point[], isAuto = false): void {
    if (!path.length) return;
    this.aMovePaths = path;
    this.bAutoPath = isAuto;
    this.CheckDoNext();
  }

  /** The jump itself begins when the server tells of it. */
  ExcuteJump(path: Point[], _isAuto?: boolean): void {
    if (!this._IsMain() || !Mgr.map.ServerCheck()) return;
    this.aMovePaths = [];
    Mgr.map.SendReqJumpMessage(path);
  }

  /** Who is in the air lands first, also on a new map, and the dead lie still. */
  private _IsFree(): boolean {
    const { nCurActionType } = this.oCo!;
    if (this.isTakingOff || (this._IsMain() && !Mgr.sceneAction.oCtrlObject)) return false;
    return nCurActionType !== DEAD && !(airborne.includes(nCurActionType) && this.oCo!.IsMoving());
  }

  private _IsMain(): boolean {
    return this.oCo !== null && this.oCo === Mgr.mainPlayer;
  }

  /** The object has come to the end of a move, or a way waits. Whether it is on its way afterwards. */
  CheckDoNext(): boolean {
    const before = this.aMovePaths;
    const { flyParam } = this;
    if (flyParam) {
      // What it starts must not run it again.
      this.flyParam = null;
      flyParam.Execute();
      // It has gone on with a way of its own, whose end is still to come.
      if (this.aMovePaths !== before) return this.oCo?.IsMoving() ?? false;
    }
    const Ordered = this._onLanding;
    if (Ordered && this.oCo) {
      // It takes the place of the jump's own end.
      this._onLanding = this.aMovePaths = this.oAutoParam = null;
      Ordered();
      return this.oCo?.IsMoving() ?? false;
    }
    const way = this.aMovePaths;
    if (!before || !way || !this.oCo) return false;
    if (way.length) return this._HandOver(way);
    this.bAutoPath = false;
    const param = this.oAutoParam;
    this.oAutoParam = null;
    this.aMovePaths = null;
    const isOfRoad = param === this.autoMapParam && !!this.targetMapId && !this.taskMovePath;
    const isAtGate = isOfRoad && this.targetMapId !== Mgr.sceneMap.nMapId;
    // He is there: who comes back to this map later isn't led here again.
    if (isOfRoad && !isAtGate) this._SetTarget(0, null);
    // Before a gate that has yet to take him, on a slow line, nothing of what he wants beyond it begins.
    this._End(() => this.oCo!.OnAutoPathEnd(isAtGate ? null : param));
    return this.oCo?.IsMoving() ?? false;
  }

  /** After a walk's end comes the next step of its task, unless the end has begun another task's way. */
  private _End(Act: () => void): void {
    const steps = this.taskMovePath;
    Act();
    if (this.taskMovePath === steps) this.MoveToNextTaskStep();
  }

  private _HandOver(way: Point[]): boolean {
    const object = this.oCo!;
    this.aMovePaths = [];
    if (!Mgr.map.ServerCheck()) return false;
    const isMain = this._IsMain();
    const { x, y } = object;
    // The move rule keeps the list and turns its points over to the scene's own upward y.
    object.SetRunWay(way);
    if (isMain) {
      Mgr.map.SendReqNewRunningMessage(x, y, way);
      CustomControl.isWaitRunSuccess = false;
    }
    return true;
  }

  OnFrame(): void {
    if (this.bAutoPath && this.oCo?.IsCanDoRun() && !this.oCo.IsMoving()) this.CheckDoNext();
  }

  StopAutoPath(): void {
    this.bAutoPath = false;
    this.aMovePaths = null;
    this.oAutoParam = null;
    this.flyParam = null;
    this._onLanding = null;
    this.StopAutoMapPath();
    this.taskMovePath = null;
  }

  /** The server throws the player to another place, where the way goes on. */
  FlyToPath(path: Point[], param: AutoPathParam | null = null, mintime = flightTime): void {
    this.flyParam = param ?? AutoPathParam.CreateCallBack(this.OnFlyEnd, this);
    this.oCo!.SetMoveMoment(path, mintime);
  }

  OnFlyEnd(): void {
    if (!this.targetMapId || !this.targetPos || !this.oCo) return;
    // The walk that the flight broke off is over, without its action: the whole way has that one at its end.
    this.aMovePaths = null;
    this.oCo.SetStateShowStand();
    this.MoveByCrossMap(this.targetMapId, this.targetPos, this.autoMapParam);
  }

  // Over several maps

  StopAutoMapPath(): void {
    if (this.mapCrossPath) this.mapCrossPath.length = 0;
    this.targetMapId = 0;
    this.targetPos = null;
    this.autoMapParam = null;
  }

  private _SetTarget(mapId: number, pos: Point | null): void {
    this.targetMapId = mapId;
    this.targetPos = pos;
  }

  /** A task's own way may be absent, or empty for a task without one: only then is the player carried to other maps. */
  MoveByCrossMap(
    targetMapId: number,
    targetPoint: Point,
    autoParam: AutoPathParam | null = AutoPathParamNONE,
    taskPath: string | null = null,
    isFly = false,
  ): void {
    const map = Mgr.sceneMap;
    const param = autoParam ?? AutoPathParamNONE;
    this._TurnAway();
    // A task's way ends without a target, and must not go on to that of the way before.
    this.StopAutoMapPath();
    this.autoMapParam = param;
    this.SetTaskMovePath(taskPath);
    if (!isFly && this.MoveToNextTaskStep(true)) return;
    if (isFly || (taskPath !== null && targetMapId !== map.nMapId)) {
      this._SetTarget(targetMapId, targetPoint);
      if (!Mgr.zone.IsInZoneMap()) Mgr.map.SendReqSmallFlyShoesMessage(targetMapId, Centre(targetPoint));
    } else if (targetMapId === map.nMapId) this._MoveOnMap(targetMapId, targetPoint, param);
    else if (this.isCrossFly && !IsOnFoot()) {
      this._SetTarget(targetMapId, targetPoint);
      Mgr.map.SendReqGoldMapTransMessage(targetMapId);
    } else {
      const road = map.SearchRoad(map.nMapId, targetMapId, IsOpenOnFoot);
      this._SetTarget(targetMapId, targetPoint);
      // Lairs have no roads, and he may be too weak for what lies between: the world carries him, or says why not.
      // Where that costs gold, nobody is carried who only follows somebody.
      if (!road?.length) {
        if (this._IsMain() && KindOfMap(targetMapId) !== 'valley') Mgr.map.SendReqGoldMapTransMessage(targetMapId);
        return;
      }
      this.mapCrossPath = road;
      this.MoveToNextMap();
    }
  }

  private _MoveOnMap(mapId: number, target: Point, param: AutoPathParam): void {
    if (param.nType === AutoPathParam.ENDDO_SELECT_NPC) {
      const npc = Mgr.npc.GetNpcInfoByMid(param.data as number);
      if (npc && Distance(npc.GetGridPt(), this._cell) < param.GetNearDis()) {
        param.Execute();
        return;
      }
    }
    // First: who is there already acts at once, and may set out for another map.
    this._SetTarget(mapId, target);
    if (this._IsFar(target)) this._Fly(this._PointBefore(target, param.GetNearDis()), param);
    else this.RunToPt(target, param);
  }

  private _IsFar(target: Point): boolean {
    return this.isCrossFly && Distance(this._cell, target) > 2 * this.FLY_DISTANCE;
  }

  /** A free cell on the player's side of the target, as far from it as the walk's end allows. */
  private _PointBefore(target: Point, near: number): Point {
    const start = this._cell;
    const whole = Distance(start, target);
    for (let away = near; away > 0; away--) {
      const share = away / whole;
      const point = {
        x: Math.round(target.x + (start.x - target.x) * share),
        y: Math.round(target.y + (start.y - target.y) * share),
      };
      if (CanMove(point) && Distance(point, target) < near) return point;
    }
    return target;
  }

  /** Another map, or another place on it: the way goes on from here. */
  MoveToNextMap(): void {
    if (this.MoveToNextTaskStep()) return;
    const map = Mgr.sceneMap;
    const next = this.mapCrossPath?.shift();
    if (next !== undefined) {
      const exit = map.GetTranferListByMapId(map.nMapId).find((row) => row.q_tran_to_map === next);
      if (!exit) return;
      const cell = { x: exit.q_tran_from_x, y: exit.q_tran_from_y };
      if (!IsSame(cell, this._cell)) this.RunToPt(cell, this.autoMapParam);
      else if (this._IsMain() && Mgr.map.bFight) {
        // A fight has left him in its very middle: a step on the spot tells the world that he means it now.
        const { x, y } = this.oCo!;
        Mgr.map.bFight = false;
        Mgr.map.SendReqNewRunningMessage(x, y, [{ x, y }]);
      }
    } else if (this.targetPos && map.nMapId === this.targetMapId) {
      if (this._IsFar(this.targetPos) && !IsOnFoot()) this._Fly(this.targetPos, this.autoMapParam);
      else this.RunToPt(this.targetPos, this.autoMapParam);
    }
  }

  /** He doesn't leap after all. */
  StayDown(): void {
    const Ordered = this.leapAsked && this._onLanding;
    this.leapAsked = 0;
    if (!Ordered) return;
    this._onLanding = null;
    Ordered();
  }

  /** He has come down on another map: what he was told to do meanwhile comes first. */
  Landed(): void {
    const Ordered = this._onLanding;
    this._onLanding = null;
    if (Ordered) Ordered();
    else this.MoveToNextMap();
  }

  // Along a task's steps

  SetTaskMovePath(path: string | null): void {
    this.taskMovePath = path ? ReadTaskPath(path, Mgr.sceneMap.nMapId, this._cell) : null;
  }

  MoveToNextTaskStep(begin = false): boolean {
    const steps = this.taskMovePath;
    if (!steps) return false;
    const step = steps.shift();
    if (!step) {
      this.taskMovePath = null;
      const param = this.autoMapParam;
      this.autoMapParam = null;
      param?.Execute();
      return false;
    }
    const { mapId, moveType, pos } = step;
    if (mapId !== Mgr.sceneMap.nMapId) {
      Mgr.map.SendReqSmallFlyShoesMessage(mapId, Centre(pos));
      return true;
    }
    const target = this.GetNearRandomPos(pos);
    const isJump = moveType % 2 === 1 && !begin;
    if (moveType === 2 || (isJump && moveType === 3)) Mgr.resline.UnEquipResline(EnumResline.HORSE);
    if (isJump) this.JumpToPt(target);
    else if (this._IsFar(target)) this._Fly(target, this.autoMapParam);
    else this.RunToPt(target);
    return true;
  }

  /** Players who go to the same person don't all stand on the same spot. */
  GetNearRandomPos(pos: Point): Point {
    if (this.taskMovePath?.length !== 0 || !this.autoMapParam) return pos;
    const near = this.autoMapParam.GetNearDis();
    const start = this._cell;
    const whole = Distance(start, pos);
    const free: Point[] = [];
    for (let x = pos.x - near; x < pos.x + near; x++)
      for (let y = pos.y - near; y < pos.y + near; y++)
        if (CanMove({ x, y }) && Distance(start, { x, y }) < whole) free.push({ x, y });
    return free[Math.floor(Math.random() * free.length)] ?? pos;
  }
}
