import { EnumActionType } from '#engine/animation/animationDefine';
import { ToolMap } from '#engine/common/toolMap';
import { TimerUtil } from '#engine/utils/timerUtil';
import { CustomControl } from '#game/base/input/customControl';
import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import type { Point } from '#platform/point';
import type { SceneActiveObject } from '../obj/sceneActiveObject';
import { AutoPathParam, AutoPathParamNONE } from './autoPathParam';
import {
  CellCentre,
  IsInExit,
  IsOpenGround,
  IsSame,
  JumpLine,
  JumpRange,
  type MovePlan,
  OpenCellOf,
  PlanMove,
} from './movePlan';
import { ReadTaskPath, type TaskStep } from './taskPath';

const { RUN, JUMP, JUMP_FLY, JUMP_SKY2, MOVEMOMENT, DEAD } = EnumActionType;
const { CalcDistance } = ToolMap;
const airborneActions: readonly number[] = [JUMP, JUMP_FLY, JUMP_SKY2, MOVEMOMENT];
/** Between two runs that are sent to the server. */
const sendLockMs = 300;
/** Set-backs to the same cell after which an order ends, as before a gate that only the server knows to be closed. */
const maxSetBacks = 3;
const minFlightSeconds = 0.6;
/** How long the player only runs and jumps after a flight that hasn't begun. Some players may jump, but not fly. */
const noFlightMs = 20_000;

/**
 * Gets its object to a place. The last order counts. If it can't begin yet, or is interrupted by a jump, a stun, a push
 * or a correction, it begins as soon as the object can run.
 */
export class AutoPathControl {
  oCo: SceneActiveObject | null = null;
  /** What runs at the end of the walk. */
  oAutoParam: AutoPathParam | null = null;
  /** True until the walk, the jump or the flight has ended. */
  private _isUnderWay = false;
  /** Cell where the run under way ends; null for jumps and flights, which the server may end elsewhere. */
  private _runEnd: Point | null = null;
  /** The last order. Steering, and chasing an enemy, are none. */
  private _order: (() => void) | null = null;
  private _isOrderWaiting = false;
  /** Where the server has set the player back to, and how often since the last arrival. */
  private _setBackCell: Point = { x: 0, y: 0 };
  private _setBacks = 0;
  nMoveLockTime = -1;
  /** Time of the last request for a leap; 0 once the server has answered. */
  leapRequestedAt = 0;
  /** Time of the last request for a flight; 0 once it has begun, or the server has moved the player in another way. */
  private _flightRequestedAt = 0;
  bDispose = false;

  // The route over several maps, or along a quest's own steps
  /** All maps of a route on foot or along a quest's steps, from the first to the target's; null if there is none. */
  mapCrossPath: number[] | null = null;
  /** 0 without a route. */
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
    this.nMoveLockTime = TimerUtil.GetTimer() + sendLockMs;
  }

  IsMoveSendLock(): boolean {
    return this.nMoveLockTime > TimerUtil.GetTimer() || this.isTakingOff;
  }

  /** True while a requested leap hasn't begun. Another request now would cause a second leap, or put the player back. */
  get isTakingOff(): boolean {
    return TimerUtil.GetTimer() < this.leapRequestedAt + sendLockMs + Mgr.login.roundTripMs;
  }

  private get _isLocalPlayer(): boolean {
    return this.oCo !== null && this.oCo === Mgr.mainPlayer;
  }

  private get _cell(): Point {
    return this.oCo!.GetGridPt();
  }

  private get _isAtRunEnd(): boolean {
    return !!this._runEnd && IsSame(this._cell, this._runEnd);
  }

  get isRunningIntoExit(): boolean {
    return !!this._runEnd && IsInExit(this._runEnd);
  }

  // Orders

  /** True while no order can begin: in the air, also above a new map, and during a stun. */
  private get _mustWait(): boolean {
    const { nCurActionType: action } = this.oCo!;
    return (
      this.isTakingOff ||
      (this._isLocalPlayer && (!Mgr.sceneAction.oCtrlObject || Mgr.mainPlayer!.isRooted)) ||
      (airborneActions.includes(action) && this.oCo!.IsMoving())
    );
  }

  /** True on the way to a place on this map or another one, and along a quest's own steps. */
  private get _isOnRoute(): boolean {
    return !!this.targetMapId || !!this.taskMovePath;
  }

  /** True if the player moves on as soon as a stun, a leap or an attack is over, or a requested leap begins. */
  get isInterrupted(): boolean {
    return this._isOrderWaiting || this.isTakingOff;
  }

  /** Replaces the last order. Returns true if the new one can begin now; otherwise it waits, but the dead drop it. */
  private _Take(order: () => void, hasAim: boolean): boolean {
    if (this.oCo!.nCurActionType === DEAD) return false;
    const { _mustWait } = this;
    this._order = hasAim || this._isOnRoute || _mustWait ? order : null;
    this._isOrderWaiting = false;
    if (_mustWait) this._LetOrderWait();
    return !_mustWait;
  }

  /** The order begins again later, and the action at its end must not run before. */
  private _LetOrderWait(): void {
    this._isUnderWay = false;
    this._isOrderWaiting = !!this._order;
  }

  DropOrder(): void {
    this._order = null;
    this._LetOrderWait();
  }

  /** Interrupts the order for an attack on the spot, whose request is on its way. A server may confirm the stop. */
  Pause(): void {
    this._setBacks = 0;
    this.SetMoveSendLock();
    this._LetOrderWait();
  }

  OnFrame(): void {
    if (!this._isOrderWaiting || this._mustWait || !this.oCo!.IsCanDoRun()) return;
    const Begin = this._order!;
    this.DropOrder();
    Begin();
  }

  StopAutoPath(): void {
    this.oAutoParam = null;
    this.DropOrder();
    this.StopAutoMapPath();
    this.taskMovePath = null;
  }

  // On this map

  CalcMovePath(topt: Point, neardis = 0, isFight = false): MovePlan {
    // The player must walk into the exit, not only near it.
    const isOnWayToExit = !!this.targetMapId && this.targetMapId !== Mgr.sceneMap.nMapId;
    // A jump point would throw the player elsewhere. Only a player who steers may mean to step on it.
    const jumpPoints = this._order || isFight ? Mgr.sceneMap.jumpTransferArr : [];
    const avoided = jumpPoints.map((row) => ({ x: row.q_tran_from_x, y: row.q_tran_from_y }));
    const mayFly = TimerUtil.GetTimer() > this._flightRequestedAt + noFlightMs;
    return PlanMove(this.oCo!, topt, isOnWayToExit ? 0 : neardis, isFight, avoided, mayFly);
  }

  _GetFlyPath = JumpLine;

  /** Goes to a cell. In a fight, an exit there doesn't take the player. */
  RunToPt(topt: Point, param: AutoPathParam | null = null, isFight = false): void {
    // The target is a cell of the old map.
    if (this._isLocalPlayer && Mgr.sceneMap.bChangingState) return;
    const isChase = isFight && !param?.nType;
    if (!this._Take(() => this.RunToPt(topt, param, isFight), !!param && !isChase)) return;
    // The enemy would end the walk.
    if (param?.nType && this._isLocalPlayer) Mgr.mainPlayer!.oCtrlAutoFight?.ClearLockAutoAttackTarget();
    if (IsSame(topt, this._cell)) {
      this._Arrive(param, () => param?.Execute());
      return;
    }
    if (this._isLocalPlayer) Mgr.map.bFight = isFight;
    const { type, path } = this.CalcMovePath(topt, param?.GetNearDis() ?? 0, isFight);
    this.oAutoParam = path && param;
    if (type === RUN) this._Run(path?.slice(1) ?? []);
    else if (type === JUMP) this._Jump(path!);
    else
      this._Leap(() => {
        this._flightRequestedAt = TimerUtil.GetTimer();
        Mgr.map.SendReqSameMapFlyMoveMessage(CellCentre(topt));
      });
  }

  /** Without an end action this is a jump on the way, after which the order goes on. */
  JumpToPt(topt: Point, param: AutoPathParam | null = null): void {
    const walk = param ? null : this._order;
    if (!this._Take(() => this.JumpToPt(topt, param), !!param)) return;
    if (IsSame(topt, this._cell)) {
      param?.Execute();
      return;
    }
    if (this._isLocalPlayer) Mgr.map.bFight = false;
    const line = JumpLine(OpenCellOf(this.oCo!), topt, JumpRange());
    this.oAutoParam = line.length ? param : null;
    if (line.length) this._Jump(line.map(CellCentre));
    if (!walk) return;
    this._order = walk;
    this._LetOrderWait();
  }

  private _Run(path: Point[]): void {
    if (!path.length || !this._MayBegin()) return;
    const object = this.oCo!;
    const { x, y } = object;
    this._isUnderWay = true;
    this._runEnd = ToolMap.Pos2GridPt(path[path.length - 1]);
    // The move rule keeps the array and negates its y.
    object.SetRunWay(path);
    if (!this._isLocalPlayer) return;
    Mgr.map.SendReqNewRunningMessage(x, y, path);
    CustomControl.isWaitRunSuccess = false;
  }

  /** The jump itself begins when the server tells of it. */
  private _Jump(path: Point[]): void {
    if (this._MayBegin()) this._Leap(() => Mgr.map.SendReqJumpMessage(path));
  }

  /** Only the local player asks for leaps. A run that hasn't ended yet isn't the order's: its action runs after the landing. */
  private _Leap(Request: () => void): void {
    if (!this._isLocalPlayer) return;
    this._isUnderWay = true;
    this._runEnd = null;
    if (this.oCo!.IsMoving()) this._LetOrderWait();
    Request();
  }

  /**
   * Returns false if the server would refuse a move now, as just after a change of direction or while the connection is
   * lost. The order waits until that is over. Without a check time the client can't know it: then the server decides.
   */
  private _MayBegin(): boolean {
    const mayBegin = Mgr.map.ServerCheck() || !Mgr.login.ServerTimeCheck();
    if (!mayBegin) this._LetOrderWait();
    return mayBegin;
  }

  /** Called when a move of the object has ended. True if it moves on. */
  CheckDoNext(): boolean {
    if (!this._isUnderWay || !this.oCo) return false;
    // Something else has ended the run, such as a push.
    if (this._order && this._runEnd && !this._isAtRunEnd) {
      this._LetOrderWait();
      return false;
    }
    this._isUnderWay = false;
    const param = this.oAutoParam;
    this.oAutoParam = null;
    this._Arrive(param, () => this.oCo!.OnAutoPathEnd(param));
    return this.oCo?.IsMoving() ?? false;
  }

  /** Ends a walk, and with the last one of a route the route. At a gate on the way both go on: it has yet to take the player. */
  private _Arrive(param: AutoPathParam | null, Act: () => void): void {
    const isOfRoute = param === this.autoMapParam && !!this.targetMapId && !this.taskMovePath;
    if (isOfRoute && this.targetMapId !== Mgr.sceneMap.nMapId) return;
    if (isOfRoute) this.targetMapId = 0;
    this._order = null;
    this._setBacks = 0;
    const steps = this.taskMovePath;
    Act();
    // The action may have begun another quest's route.
    if (this.taskMovePath === steps) this.MoveToNextTaskStep();
  }

  // What the server does

  /** Called when the server puts the player on a cell of the map, or stops it there. */
  OnSetBack(cell: Point): void {
    this.leapRequestedAt = 0;
    this._setBacks = this._order && IsSame(cell, this._setBackCell) ? this._setBacks + 1 : 1;
    this._setBackCell = cell;
    if (this._setBacks >= maxSetBacks) {
      this._setBacks = 0;
      this.StopAutoPath();
    }
    this._LetOrderWait();
  }

  /** The server begins a leap. If none was expected any more, it interrupts the order that has begun since. */
  OnLeapBegun(isFlight: boolean): void {
    if (!this.leapRequestedAt) this._LetOrderWait();
    this.leapRequestedAt = 0;
    if (isFlight) this._flightRequestedAt = 0;
  }

  /**
   * A jump point throws the player to another place, where the order goes on. A run to the jump point itself ends there.
   */
  FlyToPath(path: Point[]): void {
    this.leapRequestedAt = 0;
    if (this._isAtRunEnd) this._runEnd = null;
    else this._LetOrderWait();
    this.oCo!.SetMoveMoment(path, minFlightSeconds);
  }

  // Over several maps

  StopAutoMapPath(): void {
    this.mapCrossPath = null;
    this.targetMapId = 0;
    this.targetPos = null;
    this.autoMapParam = null;
  }

  /** Sets where the player goes after the next landing. */
  SetTarget(map: number, cell: Point, param: AutoPathParam | null): void {
    this.targetMapId = map;
    this.targetPos = cell;
    this.autoMapParam = param ?? AutoPathParamNONE;
  }

  /**
   * Goes to a place on any map. `taskPath` is a quest's own route, empty for a quest without one, or null if no quest
   * leads the player. For a quest the server teleports the player to other maps.
   */
  MoveByCrossMap(
    targetMapId: number,
    targetPoint: Point,
    autoParam: AutoPathParam | null = null,
    taskPath: string | null = null,
    isFly = false,
  ): void {
    const { nMapId: map } = Mgr.sceneMap;
    const param = autoParam ?? AutoPathParamNONE;
    // A quest's own route has no target map, and must not go on to that of the route before.
    this.StopAutoMapPath();
    this.autoMapParam = param;
    this.taskMovePath = taskPath ? ReadTaskPath(taskPath, map, this._cell) : null;
    if (!isFly) {
      if (this.taskMovePath) this.mapCrossPath = [map, ...this.taskMovePath.map(({ mapId }) => mapId)];
      if (this.MoveToNextTaskStep(true)) return;
      this.mapCrossPath = null;
    }
    // Set before the walk: a player who is there already acts at once, and may set another target.
    this.SetTarget(targetMapId, targetPoint, param);
    if (isFly || (taskPath !== null && targetMapId !== map)) {
      if (!Mgr.zone.IsInZoneMap()) Mgr.map.SendReqSmallFlyShoesMessage(targetMapId, CellCentre(targetPoint));
      return;
    }
    const road = targetMapId === map ? [] : Mgr.sceneMap.SearchRoad(map, targetMapId);
    this.mapCrossPath = road && [map, ...road];
    if (road) this.MoveToNextMap();
  }

  /** Continues the route after the player has come to another map or place. */
  MoveToNextMap(): void {
    if (this.MoveToNextTaskStep() || !this.targetMapId) return;
    const map = Mgr.sceneMap;
    if (map.nMapId === this.targetMapId) {
      const param = this.autoMapParam!;
      // The player may be beside the NPC already.
      const isTalk = param.nType === AutoPathParam.ENDDO_SELECT_NPC;
      const npc = isTalk && Mgr.npc.GetNpcInfoByMid(param.data as number);
      const isThere = npc && CalcDistance(npc.GetGridPt(), this._cell) < param.GetNearDis();
      this.RunToPt(isThere ? this._cell : this.targetPos!, param);
      return;
    }
    // An earlier request may have brought the player to any map of the route, or to another place on the same one.
    const next = this.mapCrossPath?.[this.mapCrossPath.indexOf(map.nMapId) + 1];
    const exit = map.GetTranferListByMapId(map.nMapId).find((row) => row.q_tran_to_map === next);
    if (!exit) return;
    const cell = { x: exit.q_tran_from_x, y: exit.q_tran_from_y };
    if (!IsSame(cell, this._cell)) this.RunToPt(cell, this.autoMapParam);
    else if (this._isLocalPlayer && Mgr.map.bFight) {
      // The player stands in the gate after a fight. A step on the spot tells the server that the gate is meant now.
      const { x, y } = this.oCo!;
      Mgr.map.bFight = false;
      Mgr.map.SendReqNewRunningMessage(x, y, [{ x, y }]);
    }
  }

  /**
   * Called when the player leaves the map. The order names its cells, so it is dropped, and a route goes on from the next
   * map. If the route's target is an exit, the player has reached it: nothing may lead back there.
   */
  OnMapLeft(): void {
    this.DropOrder();
    const { autoMapParam, targetPos } = this;
    if (this.targetMapId !== Mgr.sceneMap.nMapId || !IsInExit(targetPos!)) return;
    this.StopAutoMapPath();
    autoMapParam?.Execute();
  }

  /** The player has landed on a new map. An order given meanwhile comes before the route. */
  OnLanded(): void {
    // A dungeon that the player has entered on the way ends the route, which must not go on afterwards.
    const maps = this.mapCrossPath ?? [this.targetMapId];
    if ((this.targetMapId || this.taskMovePath) && !maps.includes(Mgr.sceneMap.nMapId)) {
      this.StopAutoMapPath();
      this.taskMovePath = null;
    }
    // A walk on which the connection was lost goes on.
    this._LetOrderWait();
    this.GoOn();
  }

  /** Goes on from where the server has put the player: with the order that was interrupted, or else with the route. */
  GoOn(): void {
    this._flightRequestedAt = 0;
    if (this._isOrderWaiting) this.OnFrame();
    else this.MoveToNextMap();
  }

  // Along a quest's steps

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
      Mgr.map.SendReqSmallFlyShoesMessage(mapId, CellCentre(pos));
      return true;
    }
    const target = this.GetNearRandomPos(pos);
    const isJump = moveType % 2 === 1 && !begin;
    if (moveType === 2 || (isJump && moveType === 3)) Mgr.resline.UnEquipResline(EnumResline.HORSE);
    if (isJump) this.JumpToPt(target);
    else this.RunToPt(target);
    return true;
  }

  /** A random free cell near the route's last point, so that players don't all stand on the same cell before an NPC. */
  GetNearRandomPos(pos: Point): Point {
    if (this.taskMovePath?.length !== 0 || !this.autoMapParam) return pos;
    const near = this.autoMapParam.GetNearDis();
    const start = this._cell;
    const whole = CalcDistance(start, pos);
    const free: Point[] = [];
    for (let x = pos.x - near; x < pos.x + near; x++)
      for (let y = pos.y - near; y < pos.y + near; y++)
        if (IsOpenGround({ x, y }) && CalcDistance(start, { x, y }) < whole) free.push({ x, y });
    return free[Math.floor(Math.random() * free.length)] ?? pos;
  }
}
