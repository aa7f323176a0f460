import { EnumActionType } from '#engine/animation/animationDefine';
import { ToolMap } from '#engine/common/toolMap';
import { TimerUtil } from '#engine/utils/timerUtil';
import { CustomControl } from '#game/base/input/customControl';
import { Q_map } from '#game/data/bean/maps';
import { EnumResline } from '#game/data/enumResline';
import { KindOfMap, maxLevelsAbovePlayer } from '#game/data/mapKinds';
import { Mgr } from '#game/main/mgr';
import type { Point } from '#platform/point';
import type { SceneActiveObject } from '../obj/sceneActiveObject';
import { AutoPathParam, AutoPathParamNONE } from './autoPathParam';
import {
  CanMove,
  CellCentre,
  IsInExit,
  IsSame,
  JumpLine,
  JumpRange,
  type MovePlan,
  MustStayOnFoot,
  OpenCellOf,
  PlanMove,
} from './movePlan';
import { ReadTaskPath, type TaskStep } from './taskPath';

const { RUN, JUMP, JUMP_FLY, JUMP_SKY2, MOVEMOMENT, DEAD } = EnumActionType;
const { CalcDistance } = ToolMap;
const airborneActions: readonly number[] = [JUMP, JUMP_FLY, JUMP_SKY2, MOVEMOMENT];
/** Between two runs that are sent to the server. */
const sendLockMs = 300;
/** The server's answer to a request for a leap may take this long. */
const maxLeapAnswerMs = 2000;
/** In seconds. */
const minFlightSeconds = 0.6;

/** True if the player's level is high enough for the map. The server checks the same at gates. */
const IsOpenOnFoot = (map: number) =>
  Mgr.player.mainPlayer.attributeData.level + maxLevelsAbovePlayer >= (Q_map.Get(map)?.q_map_min_level ?? 0);

/** Decides how its object gets to a place: on foot, in one jump, or by a flight that the server carries out. */
export class AutoPathControl {
  oCo: SceneActiveObject | null = null;
  /** Null: no walk. With points: a path that waits to begin. Empty: the walk is under way. */
  aMovePaths: Point[] | null = null;
  bAutoPath = false;
  oAutoParam: AutoPathParam | null = null;
  flyParam: AutoPathParam | null = null;
  /** What the player was told last. Steering, and other steps without a goal, are no orders. */
  private _order: (() => void) | null = null;
  /** True if the order couldn't begin, or was interrupted. It begins as soon as the player can run. */
  private _isOrderWaiting = false;
  /** True if the last run that was ordered only leads to an enemy. */
  private _isChase = false;
  nMoveLockTime = -1;
  /** Time of the last request for a leap; 0 once the server has answered. */
  leapRequestedAt = 0;
  bDispose = false;
  /** True if the player flies over long distances. */
  isCrossFly = false;
  readonly FLY_DISTANCE = 15;

  // The route over several maps, or along a quest's own steps
  /** All maps of a route on foot, from the first to the target's; null if none leads to another map. */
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
    this.nMoveLockTime = TimerUtil.GetTimer() + sendLockMs;
  }

  ClearMoveSendLock(): void {
    this.nMoveLockTime = -1;
  }

  IsMoveSendLock(): boolean {
    return this.nMoveLockTime > TimerUtil.GetTimer() || this.isTakingOff;
  }

  /**
   * True while a requested leap hasn't begun. Another request now would cause a second leap, or put the player back, so
   * orders wait for the landing.
   */
  get isTakingOff(): boolean {
    return TimerUtil.GetTimer() < this.leapRequestedAt + maxLeapAnswerMs;
  }

  /** True on the way to a place on this map or another one, and along a quest's own steps. */
  get isOnRoute(): boolean {
    return !!this.targetMapId || !!this.taskMovePath;
  }

  get isTravelling(): boolean {
    return !!this.aMovePaths || this._isOrderWaiting || this.isOnRoute || !!this.oCo?.IsMoving();
  }

  /** True while the player walks to an NPC. */
  get isWalkingToNpc(): boolean {
    if (!this.oCo?.IsMoving()) return false;
    const end = (this.aMovePaths && this.oAutoParam) ?? (this.isOnRoute ? this.autoMapParam : null);
    return !!end?.leadsToNpc;
  }

  /** True while no order can begin: in the air, also above a new map, and during a stun. */
  private get _mustWait(): boolean {
    const { nCurActionType: action } = this.oCo!;
    return (
      this.isTakingOff ||
      (this._IsLocalPlayer() && (!Mgr.sceneAction.oCtrlObject || Mgr.mainPlayer!.isRooted)) ||
      (airborneActions.includes(action) && this.oCo!.IsMoving())
    );
  }

  private get _cell(): Point {
    return this.oCo!.GetGridPt();
  }

  CalcMovePath(topt: Point, neardis = 0, isFight = false): MovePlan {
    // The player must walk into the exit, not only near it.
    const isOnWayToExit = !!this.targetMapId && this.targetMapId !== Mgr.sceneMap.nMapId;
    // A jump point would throw the player elsewhere. Only a player who steers may mean to step on it.
    const jumpPoints = this._order || isFight ? Mgr.sceneMap.jumpTransferArr : [];
    const avoided = jumpPoints.map((row) => ({ x: row.q_tran_from_x, y: row.q_tran_from_y }));
    return PlanMove(this.oCo!, topt, isOnWayToExit ? 0 : neardis, isFight, avoided);
  }

  _GetFlyPath = JumpLine;

  // Going

  /** The local player gives up the enemy, which would otherwise end the walk. */
  private _ClearAttackTarget(): void {
    if (this._IsLocalPlayer()) Mgr.mainPlayer!.oCtrlAutoFight?.ClearLockAutoAttackTarget();
  }

  RunToPt(topt: Point, param: AutoPathParam | null = null, isFight = false): void {
    // The target is a cell of the old map.
    if (this._IsLocalPlayer() && Mgr.sceneMap.bChangingState) return;
    this._isChase = isFight && !param?.nType;
    if (!this._CanBegin(() => this.RunToPt(topt, param, isFight), param)) return;
    if (param?.nType) this._ClearAttackTarget();
    if (IsSame(topt, this._cell)) {
      if (this._EndRoute(param)) this._FinishWalk(() => param?.Execute());
      return;
    }
    if (this._IsLocalPlayer()) Mgr.map.bFight = isFight;
    const { type, path } = this.CalcMovePath(topt, param?.GetNearDis() ?? 0, isFight);
    this.oAutoParam = path && param;
    if (type === RUN) this.ExcutePath(path?.slice(1) ?? []);
    else if (type === JUMP) this.ExcuteJump(path!);
    else this._RequestFlight(topt, param);
  }

  /**
   * Without an end action this is a jump on the way, after which the walk goes on. A chase ends: the player may be leaping
   * out of a danger mark.
   */
  JumpToPt(topt: Point, param: AutoPathParam | null = null): void {
    const walk = param || this._isChase ? null : this._order;
    if (!this._CanBegin(() => this.JumpToPt(topt, param), param)) return;
    const start = this._cell;
    if (IsSame(topt, start)) {
      param?.Execute();
      return;
    }
    this.oAutoParam = null;
    if (this._IsLocalPlayer()) Mgr.map.bFight = false;
    if (this.isCrossFly && CalcDistance(start, topt) > this.FLY_DISTANCE) {
      this._RequestFlight(topt, param);
      return;
    }
    const line = JumpLine(OpenCellOf(this.oCo!), topt, JumpRange());
    if (!line.length) return;
    this.oAutoParam = param;
    this.ExcuteJump(line.map(CellCentre));
    if (!walk) return;
    this._order = walk;
    this._LetOrderWait();
  }

  private _RequestFlight(topt: Point, param: AutoPathParam | null): void {
    // A request for a flight always moves the local player.
    if (!this._IsLocalPlayer()) return;
    this.oAutoParam = param;
    this._OnLeapRequested();
    Mgr.map.SendReqSameMapFlyMoveMessage(CellCentre(topt));
  }

  /** If the player is still running, the end of that run isn't the order's: the action runs after the landing. */
  private _OnLeapRequested(): void {
    this.aMovePaths = [];
    if (this.oCo!.IsMoving()) this._LetOrderWait();
  }

  ExcutePath(path: Point[], isAuto = false): void {
    if (!path.length) return;
    this.aMovePaths = path;
    this.bAutoPath = isAuto;
    this.CheckDoNext();
  }

  /** The jump itself begins when the server tells of it. */
  ExcuteJump(path: Point[], _isAuto?: boolean): void {
    if (!this._IsLocalPlayer() || !this._MayBegin()) return;
    this._OnLeapRequested();
    Mgr.map.SendReqJumpMessage(path);
  }

  /**
   * Returns false if the server would refuse a move now, as just after a change of direction or while the connection is
   * lost. The order waits until that is over.
   */
  private _MayBegin(): boolean {
    const mayBegin = Mgr.map.ServerCheck();
    if (!mayBegin) this._LetOrderWait();
    return mayBegin;
  }

  /** Returns true if an order can begin now. Otherwise it waits, but the dead drop it. */
  private _CanBegin(order: () => void, param: AutoPathParam | null): boolean {
    if (this.oCo!.nCurActionType === DEAD) return false;
    const { _mustWait } = this;
    this._order = _mustWait || param || this.isOnRoute ? order : null;
    this._isOrderWaiting = false;
    if (_mustWait) this._LetOrderWait();
    return !_mustWait;
  }

  /** Whatever interrupts the player, the order begins again afterwards. The action at its end must not run before. */
  private _LetOrderWait(): void {
    this.aMovePaths = null;
    this._isOrderWaiting = !!this._order;
  }

  private _IsLocalPlayer(): boolean {
    return this.oCo !== null && this.oCo === Mgr.mainPlayer;
  }

  /** Called when a move has ended, or a path waits to begin. True if the object moves afterwards. */
  CheckDoNext(): boolean {
    const before = this.aMovePaths;
    const { flyParam } = this;
    if (flyParam) {
      // Cleared first: what it starts must not execute it again.
      this.flyParam = null;
      flyParam.Execute();
      // It has begun a walk of its own, which hasn't ended yet.
      if (this.aMovePaths !== before) return this.oCo?.IsMoving() ?? false;
    }
    const path = this.aMovePaths;
    if (!before || !path || !this.oCo) return false;
    if (path.length) return this._StartRun(path);
    this.bAutoPath = false;
    const param = this.oAutoParam;
    this.oAutoParam = this.aMovePaths = null;
    if (this._EndRoute(param)) this._FinishWalk(() => this.oCo!.OnAutoPathEnd(param));
    // On a slow connection the gate has yet to take the player: neither the order nor the route ends here.
    else this.oCo.OnAutoPathEnd(null);
    return this.oCo?.IsMoving() ?? false;
  }

  /**
   * Called at the end of a walk. If it was the last one of a route, the route ends: a later return to this map must not
   * continue it. Returns false at a gate on the way.
   */
  private _EndRoute(param: AutoPathParam | null): boolean {
    const isOfRoute = param === this.autoMapParam && !!this.targetMapId && !this.taskMovePath;
    if (isOfRoute && this.targetMapId !== Mgr.sceneMap.nMapId) return false;
    if (isOfRoute) this.targetMapId = 0;
    return true;
  }

  /** Runs the action at a walk's end, then the quest's next step, unless the action has begun another quest's route. */
  private _FinishWalk(Act: () => void): void {
    this._order = null;
    const steps = this.taskMovePath;
    Act();
    if (this.taskMovePath === steps) this.MoveToNextTaskStep();
  }

  private _StartRun(path: Point[]): boolean {
    const object = this.oCo!;
    this.aMovePaths = [];
    if (!this._MayBegin()) return false;
    const { x, y } = object;
    // The move rule keeps the array and negates its y.
    object.SetRunWay(path);
    if (this._IsLocalPlayer()) {
      Mgr.map.SendReqNewRunningMessage(x, y, path);
      CustomControl.isWaitRunSuccess = false;
    }
    return true;
  }

  /**
   * Called when the server puts the player elsewhere on the map, or stops it for a stun. A requested jump may still
   * begin, but not during a stun.
   */
  OnSetBack(): void {
    if (!this.isTakingOff || this.oCo!.IsMoving() || Mgr.mainPlayer!.isRooted) this._LetOrderWait();
  }

  /** The server begins a leap. If none was expected any more, it interrupts the order that has begun since. */
  OnLeapBegun(): void {
    if (!this.leapRequestedAt) this._LetOrderWait();
    this.leapRequestedAt = 0;
  }

  OnFrame(): void {
    if (this._isOrderWaiting && !this._mustWait && this.oCo!.IsCanDoRun()) {
      const Begin = this._order!;
      this.DropOrder();
      Begin();
    }
    if (this.bAutoPath && this.oCo?.IsCanDoRun() && !this.oCo.IsMoving()) this.CheckDoNext();
  }

  StopAutoPath(): void {
    this.bAutoPath = false;
    this.aMovePaths = null;
    this.oAutoParam = null;
    this.flyParam = null;
    this.DropOrder();
    this.StopAutoMapPath();
    this.taskMovePath = null;
  }

  /** The server moves the player through the air to another place, where the route goes on. */
  FlyToPath(path: Point[], param: AutoPathParam | null = null, mintime = minFlightSeconds): void {
    this.flyParam = param ?? AutoPathParam.CreateCallBack(this.OnFlyEnd, this);
    this.oCo!.SetMoveMoment(path, mintime);
  }

  OnFlyEnd(): void {
    if (this.targetMapId) this._LetOrderWait();
  }

  // Over several maps

  StopAutoMapPath(): void {
    this.mapCrossPath = null;
    this.targetMapId = 0;
    this.targetPos = null;
    this.autoMapParam = null;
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
    const map = Mgr.sceneMap;
    const isHere = targetMapId === map.nMapId;
    const param = autoParam ?? AutoPathParamNONE;
    this._ClearAttackTarget();
    // A quest's own route has no target map, and must not go on to that of the route before.
    this.StopAutoMapPath();
    this.autoMapParam = param;
    this.SetTaskMovePath(taskPath);
    if (!isFly && this.MoveToNextTaskStep(true)) return;
    if (isHere && !isFly && this._IsBesideNpc(param)) {
      param.Execute();
      return;
    }
    // Set before the walk: a player who is there already acts at once, and may set another target.
    this.targetMapId = targetMapId;
    this.targetPos = targetPoint;
    if (isFly || (taskPath !== null && !isHere)) {
      if (!Mgr.zone.IsInZoneMap()) Mgr.map.SendReqSmallFlyShoesMessage(targetMapId, CellCentre(targetPoint));
    } else if (isHere) {
      if (this._IsBeyondFlightDistance(targetPoint))
        this._RequestFlight(this._FreeCellBefore(targetPoint, param.GetNearDis()), param);
      else this.RunToPt(targetPoint, param);
    } else if (this.isCrossFly && !MustStayOnFoot()) Mgr.map.SendReqGoldMapTransMessage(targetMapId);
    else {
      const road = map.SearchRoad(map.nMapId, targetMapId, IsOpenOnFoot);
      if (road?.length) {
        this.mapCrossPath = [map.nMapId, ...road];
        this.MoveToNextMap();
      }
      // Lairs have no exits, and a map on the route may need a higher level. Then the server teleports the player, or
      // says why it doesn't. Not to a valley, where that costs gold: the player may only be following the captain.
      else if (this._IsLocalPlayer() && KindOfMap(targetMapId) !== 'valley')
        Mgr.map.SendReqGoldMapTransMessage(targetMapId);
    }
  }

  /** True if the NPC that the player is to talk to is near enough already. */
  private _IsBesideNpc(param: AutoPathParam): boolean {
    const npc = param.nType === AutoPathParam.ENDDO_SELECT_NPC && Mgr.npc.GetNpcInfoByMid(param.data as number);
    return !!npc && CalcDistance(npc.GetGridPt(), this._cell) < param.GetNearDis();
  }

  private _IsBeyondFlightDistance(target: Point): boolean {
    return this.isCrossFly && !MustStayOnFoot() && CalcDistance(this._cell, target) > 2 * this.FLY_DISTANCE;
  }

  /** A free cell on the player's side of the target, as far from it as the walk's end allows. */
  private _FreeCellBefore(target: Point, near: number): Point {
    const start = this._cell;
    const whole = CalcDistance(start, target);
    for (let away = near; away > 0; away--) {
      const { x, y } = ToolMap.LerpPoint(target, start, away / whole);
      const cell = { x: Math.round(x), y: Math.round(y) };
      if (CanMove(cell) && CalcDistance(cell, target) < near) return cell;
    }
    return target;
  }

  /** Continues the route after the player has come to another map or place. */
  MoveToNextMap(): void {
    if (this.MoveToNextTaskStep() || !this.targetMapId) return;
    const map = Mgr.sceneMap;
    if (map.nMapId === this.targetMapId) {
      // The flight may have ended beside the NPC already.
      const target = this._IsBesideNpc(this.autoMapParam!) ? this._cell : this.targetPos!;
      if (this._IsBeyondFlightDistance(target)) this._RequestFlight(target, this.autoMapParam);
      else this.RunToPt(target, this.autoMapParam);
      return;
    }
    // An earlier request may have brought the player to any map of the route, or to another place on the same one.
    const next = this.mapCrossPath?.[this.mapCrossPath.indexOf(map.nMapId) + 1];
    const exit = map.GetTranferListByMapId(map.nMapId).find((row) => row.q_tran_to_map === next);
    if (!exit) return;
    const cell = { x: exit.q_tran_from_x, y: exit.q_tran_from_y };
    if (!IsSame(cell, this._cell)) this.RunToPt(cell, this.autoMapParam);
    else if (this._IsLocalPlayer() && Mgr.map.bFight) {
      // The player stands in the gate after a fight. A step on the spot tells the server that the gate is meant now.
      const { x, y } = this.oCo!;
      Mgr.map.bFight = false;
      Mgr.map.SendReqNewRunningMessage(x, y, [{ x, y }]);
    }
  }

  DropOrder(): void {
    this._order = null;
    this._LetOrderWait();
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
    if (this.targetMapId && !maps.includes(Mgr.sceneMap.nMapId)) this.StopAutoMapPath();
    if (this._isOrderWaiting) this.OnFrame();
    else this.MoveToNextMap();
  }

  // Along a quest's steps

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
      Mgr.map.SendReqSmallFlyShoesMessage(mapId, CellCentre(pos));
      return true;
    }
    const target = this.GetNearRandomPos(pos);
    const isJump = moveType % 2 === 1 && !begin;
    if (moveType === 2 || (isJump && moveType === 3)) Mgr.resline.UnEquipResline(EnumResline.HORSE);
    if (isJump) this.JumpToPt(target);
    else if (this._IsBeyondFlightDistance(target)) this._RequestFlight(target, this.autoMapParam);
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
        if (CanMove({ x, y }) && CalcDistance(start, { x, y }) < whole) free.push({ x, y });
    return free[Math.floor(Math.random() * free.length)] ?? pos;
  }
}
