import { EnumActionType } from '#engine/animation/animationDefine';
import { MMoveRule } from '#engine/scene/moveRule';
import { TimerUtil } from '#engine/utils/timerUtil';
import { CustomControl } from '#game/base/input/customControl';
import { Q_map } from '#game/data/bean/maps';
import { EnumResline } from '#game/data/enumResline';
import { IsWithinExit } from '#game/data/mapExits';
import { KindOfMap, maxLevelsAbovePlayer } from '#game/data/mapKinds';
import { Mgr } from '#game/main/mgr';
import type { Point } from '#platform/point';
import type { SceneActiveObject } from '../obj/sceneActiveObject';
import { AutoPathParam, AutoPathParamNONE } from './autoPathParam';
import { SmoothPath } from './smoothPath';
import { ReadTaskPath, type TaskStep } from './taskPath';

interface MovePlan {
  type: number;
  /** In map pixels; null or empty if the target can't be reached. */
  path: Point[] | null;
  pathLen: number;
}

const { RUN, JUMP, JUMP_FLY, JUMP_SKY2, MOVEMOMENT, DEAD } = EnumActionType;
const airborneActions: readonly number[] = [JUMP, JUMP_FLY, JUMP_SKY2, MOVEMOMENT];
const cellSize = 50;
/** In cells; the tables set it. */
const JumpRange = () => MMoveRule.JUMP_MAX_DISTANCE[0] / cellSize;
/** A path that is longer than the direct one by more than this factor is replaced by a jump, if one is possible. */
const maxDetourFactor = 1.2;
/** Between two runs that are sent to the server. */
const sendLockMs = 300;
/** The server's answer to a request for a leap may take this long. */
const maxLeapAnswerMs = 2000;
/** In seconds. */
const minFlightSeconds = 0.6;

const CellCentre = ({ x, y }: Point): Point => ({ x: x * cellSize + 25, y: y * cellSize + 25 });
const Distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y);
const IsSame = (a: Point, b: Point) => a.x === b.x && a.y === b.y;
const ToPoints = (cells: [number, number][] | null): Point[] | null => cells?.map(([x, y]) => ({ x, y })) ?? null;
/** True if the player's level is high enough for the map. The server checks the same at gates. */
const IsOpenOnFoot = (map: number) =>
  Mgr.player.mainPlayer.attributeData.level + maxLevelsAbovePlayer >= (Q_map.Get(map)?.q_map_min_level ?? 0);
const CanMove = ({ x, y }: Point) => Mgr.sceneMap.IsGridCanMove(x, y);
const IsInExit = (cell: Point) => Mgr.sceneMap.transferArr.some((gate) => IsWithinExit(gate, cell));

/** The server forbids leaps and flights with an escort cart, the royal seal or the sword of the last peak. */
const MustStayOnFoot = () => Mgr.convoy.isHuSong || Mgr.kingneutral.HasSeal() || Mgr.sword.HoldsSword();

/** Decides how its object gets to a place: on foot, in one jump, or by a flight that the server carries out. */
export class AutoPathControl {
  oCo: SceneActiveObject | null = null;
  /** Null: no walk. With points: a path that waits to begin. Empty: the walk is under way. */
  aMovePaths: Point[] | null = null;
  bAutoPath = false;
  oAutoParam: AutoPathParam | null = null;
  flyParam: AutoPathParam | null = null;
  /** An order given in the air, which begins after the landing. */
  private _onLanding: (() => void) | null = null;
  nMoveLockTime = -1;
  /** Time of the last request for a leap; 0 once the server has answered. */
  leapRequestedAt = 0;
  bDispose = false;
  /** True if the player flies over long distances. */
  isCrossFly = false;
  readonly FLY_DISTANCE = 15;

  // The route over several maps, or along a quest's own steps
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
    return !!this.aMovePaths || this.isOnRoute || !!this.oCo?.IsMoving();
  }

  /** True while the player walks to an NPC. */
  get isWalkingToNpc(): boolean {
    if (!this.oCo?.IsMoving()) return false;
    const end = (this.aMovePaths && this.oAutoParam) ?? (this.isOnRoute ? this.autoMapParam : null);
    return !!end?.leadsToNpc;
  }

  private get _cell(): Point {
    return this.oCo!.GetGridPt();
  }

  // Planning

  CalcMovePath(topt: Point, neardis = 0, isFight = false): MovePlan {
    const plan: MovePlan = { type: RUN, path: null, pathLen: 0 };
    const map = Mgr.sceneMap;
    const start = this._cell;
    if (!CanMove(topt)) topt = map.oMapGrid.FixBlockPoint(start, topt);
    let path: Point[] | null = null;
    if (map.IsSameConnectType(start, topt) || !CanMove(topt)) {
      path = ToPoints(map.FindPath(start, topt));
      const direct = Math.abs(topt.x - start.x) + Math.abs(topt.y - start.y);
      const isLong = path && path.length - 1 > maxDetourFactor * direct;
      if (isLong && Distance(start, topt) < JumpRange() && !MustStayOnFoot()) {
        const jump = this._GetFlyPath(start, topt, JumpRange());
        // The server isn't told that a jump belongs to a fight, so a gate would take the player to another map.
        if (jump.length === 2 && !(isFight && IsInExit(jump[1]))) {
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
        path = ToPoints(map.FindPath(start, topt));
        plan.type = RUN;
      }
    }
    if (path && plan.type === RUN) {
      path = this._TrimPath(path, start, topt, neardis);
      plan.pathLen = path.length;
      path = SmoothPath(path, CanMove);
    }
    plan.path = path?.map(CellCentre) ?? null;
    if (plan.type === RUN && plan.path?.length) plan.path[0] = { x: this.oCo!.x, y: -this.oCo!.y };
    return plan;
  }

  /** Leaves out what needn't be walked: the player talks and fights from some cells away. */
  private _TrimPath(path: readonly Point[], start: Point, target: Point, neardis: number): Point[] {
    const left = [...path];
    if (left.length && IsSame(left[left.length - 1], start)) left.pop();
    if (this.targetMapId && this.targetPos && this.targetMapId !== Mgr.sceneMap.nMapId) return left;
    for (let i = left.length - 2; i > 0 && Distance(left[i], target) <= neardis; i--) left.pop();
    return left;
  }

  /** From the start to the farthest cell of the straight line where one can land. */
  _GetFlyPath(begin: Point, topt: Point, jumpDis: number): Point[] {
    const line = ToPoints(Mgr.sceneMap.FindFlyPath(begin, topt, jumpDis))!;
    while (line.length && !CanMove(line[line.length - 1])) line.pop();
    return line.length > 2 ? [line[0], line[line.length - 1]] : line;
  }

  // Going

  /** The local player gives up the enemy, which would otherwise end the walk. */
  private _ClearAttackTarget(): void {
    if (this._IsLocalPlayer()) Mgr.mainPlayer!.oCtrlAutoFight?.ClearLockAutoAttackTarget();
  }

  RunToPt(topt: Point, param: AutoPathParam | null = null, isFight = false): void {
    // The target is a cell of the old map.
    if (this._IsLocalPlayer() && Mgr.sceneMap.bChangingState) return;
    if (!this._CanStartMoving()) {
      if (this.oCo!.nCurActionType !== DEAD) this._onLanding = () => this.RunToPt(topt, param, isFight);
      return;
    }
    this._onLanding = null;
    if (param?.nType) this._ClearAttackTarget();
    if (IsSame(topt, this._cell)) {
      this._FinishWalk(() => param?.Execute());
      return;
    }
    if (this._IsLocalPlayer()) Mgr.map.bFight = isFight;
    const { type, path } = this.CalcMovePath(topt, param?.GetNearDis() ?? 0, isFight);
    this.oAutoParam = null;
    if (type === RUN || MustStayOnFoot()) {
      if (!path) return;
      this.oAutoParam = param;
      this.ExcutePath(path.slice(1), false);
    } else if (type === JUMP) {
      if (!path) return;
      this.oAutoParam = param;
      this.ExcuteJump(path);
    } else this._RequestFlight(topt, param);
  }

  JumpToPt(topt: Point, param: AutoPathParam | null = null): void {
    if (!this._CanStartMoving()) {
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
    if (this._IsLocalPlayer()) Mgr.map.bFight = false;
    if (this.isCrossFly && Distance(start, topt) > this.FLY_DISTANCE) {
      this._RequestFlight(topt, param);
      return;
    }
    const line = this._GetFlyPath(start, topt, JumpRange());
    if (!line.length) return;
    this.oAutoParam = param;
    this.ExcuteJump(line.map(CellCentre));
  }

  private _RequestFlight(topt: Point, param: AutoPathParam | null): void {
    // A request for a flight always moves the local player.
    if (!this._IsLocalPlayer()) return;
    this.aMovePaths = [];
    this.oAutoParam = param;
    Mgr.map.SendReqSameMapFlyMoveMessage(CellCentre(topt));
  }

  ExcutePath(path: Point[], isAuto = false): void {
    if (!path.length) return;
    this.aMovePaths = path;
    this.bAutoPath = isAuto;
    this.CheckDoNext();
  }

  /** The jump itself begins when the server tells of it. */
  ExcuteJump(path: Point[], _isAuto?: boolean): void {
    if (!this._IsLocalPlayer() || !Mgr.map.ServerCheck()) return;
    this.aMovePaths = [];
    Mgr.map.SendReqJumpMessage(path);
  }

  /** False for the dead, and in the air until the landing, also on a new map. */
  private _CanStartMoving(): boolean {
    const { nCurActionType } = this.oCo!;
    if (this.isTakingOff || (this._IsLocalPlayer() && !Mgr.sceneAction.oCtrlObject)) return false;
    return nCurActionType !== DEAD && !(airborneActions.includes(nCurActionType) && this.oCo!.IsMoving());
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
    const startOrder = this._onLanding;
    if (startOrder && this.oCo) {
      // The order replaces what was to happen after the jump.
      this._onLanding = this.aMovePaths = this.oAutoParam = null;
      startOrder();
      return this.oCo?.IsMoving() ?? false;
    }
    const path = this.aMovePaths;
    if (!before || !path || !this.oCo) return false;
    if (path.length) return this._StartRun(path);
    this.bAutoPath = false;
    const param = this.oAutoParam;
    this.oAutoParam = null;
    this.aMovePaths = null;
    const endsRoute = param === this.autoMapParam && !!this.targetMapId && !this.taskMovePath;
    const isAtGate = endsRoute && this.targetMapId !== Mgr.sceneMap.nMapId;
    // The route has ended: a later return to this map must not continue it.
    if (endsRoute && !isAtGate) this._SetTarget(0, null);
    // On a slow connection the gate has yet to take the player: the action at the route's end must not begin here.
    this._FinishWalk(() => this.oCo!.OnAutoPathEnd(isAtGate ? null : param));
    return this.oCo?.IsMoving() ?? false;
  }

  /** Runs the action at a walk's end, then the quest's next step, unless the action has begun another quest's route. */
  private _FinishWalk(Act: () => void): void {
    const steps = this.taskMovePath;
    Act();
    if (this.taskMovePath === steps) this.MoveToNextTaskStep();
  }

  private _StartRun(path: Point[]): boolean {
    const object = this.oCo!;
    this.aMovePaths = [];
    if (!Mgr.map.ServerCheck()) return false;
    const isMain = this._IsLocalPlayer();
    const { x, y } = object;
    // The move rule keeps the array and negates its y.
    object.SetRunWay(path);
    if (isMain) {
      Mgr.map.SendReqNewRunningMessage(x, y, path);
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

  /** The server moves the player through the air to another place, where the route goes on. */
  FlyToPath(path: Point[], param: AutoPathParam | null = null, mintime = minFlightSeconds): void {
    this.flyParam = param ?? AutoPathParam.CreateCallBack(this.OnFlyEnd, this);
    this.oCo!.SetMoveMoment(path, mintime);
  }

  OnFlyEnd(): void {
    if (!this.targetMapId || !this.targetPos || !this.oCo) return;
    // The interrupted walk ends without its action, which belongs to the end of the route.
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

  /**
   * Goes to a place on any map. `taskPath` is a quest's own route, empty for a quest without one, or null if no quest
   * leads the player. For a quest the server teleports the player to other maps.
   */
  MoveByCrossMap(
    targetMapId: number,
    targetPoint: Point,
    autoParam: AutoPathParam | null = AutoPathParamNONE,
    taskPath: string | null = null,
    isFly = false,
  ): void {
    const map = Mgr.sceneMap;
    const param = autoParam ?? AutoPathParamNONE;
    this._ClearAttackTarget();
    // A quest's own route has no target map, and must not go on to that of the route before.
    this.StopAutoMapPath();
    this.autoMapParam = param;
    this.SetTaskMovePath(taskPath);
    if (!isFly && this.MoveToNextTaskStep(true)) return;
    if (isFly || (taskPath !== null && targetMapId !== map.nMapId)) {
      this._SetTarget(targetMapId, targetPoint);
      if (!Mgr.zone.IsInZoneMap()) Mgr.map.SendReqSmallFlyShoesMessage(targetMapId, CellCentre(targetPoint));
    } else if (targetMapId === map.nMapId) this._MoveOnMap(targetMapId, targetPoint, param);
    else if (this.isCrossFly && !MustStayOnFoot()) {
      this._SetTarget(targetMapId, targetPoint);
      Mgr.map.SendReqGoldMapTransMessage(targetMapId);
    } else {
      const road = map.SearchRoad(map.nMapId, targetMapId, IsOpenOnFoot);
      this._SetTarget(targetMapId, targetPoint);
      // Lairs have no exits, and a map on the route may need a higher level. Then the server teleports the player, or
      // says why it doesn't. Not to a valley, where that costs gold: the player may only be following the team leader.
      if (!road?.length) {
        if (this._IsLocalPlayer() && KindOfMap(targetMapId) !== 'valley')
          Mgr.map.SendReqGoldMapTransMessage(targetMapId);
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
    // Set before the walk: a player who is there already acts at once, and may set another target.
    this._SetTarget(mapId, target);
    if (this._IsBeyondFlightDistance(target))
      this._RequestFlight(this._FreeCellBefore(target, param.GetNearDis()), param);
    else this.RunToPt(target, param);
  }

  private _IsBeyondFlightDistance(target: Point): boolean {
    return this.isCrossFly && Distance(this._cell, target) > 2 * this.FLY_DISTANCE;
  }

  /** A free cell on the player's side of the target, as far from it as the walk's end allows. */
  private _FreeCellBefore(target: Point, near: number): Point {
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

  /** Continues the route after the player has come to another map or place. */
  MoveToNextMap(): void {
    if (this.MoveToNextTaskStep()) return;
    const map = Mgr.sceneMap;
    const next = this.mapCrossPath?.shift();
    if (next !== undefined) {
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
    } else if (this.targetPos && map.nMapId === this.targetMapId) {
      if (this._IsBeyondFlightDistance(this.targetPos) && !MustStayOnFoot())
        this._RequestFlight(this.targetPos, this.autoMapParam);
      else this.RunToPt(this.targetPos, this.autoMapParam);
    }
  }

  /** The server has refused a leap: an order that waited for its end begins now. */
  OnLeapRefused(): void {
    const startOrder = this.leapRequestedAt && this._onLanding;
    this.leapRequestedAt = 0;
    if (!startOrder) return;
    this._onLanding = null;
    startOrder();
  }

  /** The player has landed on a new map. An order given meanwhile comes before the route. */
  OnLanded(): void {
    const startOrder = this._onLanding;
    this._onLanding = null;
    if (startOrder) startOrder();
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
    const whole = Distance(start, pos);
    const free: Point[] = [];
    for (let x = pos.x - near; x < pos.x + near; x++)
      for (let y = pos.y - near; y < pos.y + near; y++)
        if (CanMove({ x, y }) && Distance(start, { x, y }) < whole) free.push({ x, y });
    return free[Math.floor(Math.random() * free.length)] ?? pos;
  }
}
