import { ToolMap } from '#engine/common/toolMap';
import { TimerUtil } from '#engine/utils/timerUtil';
import { AutoPathParam } from '#game/base/scene/control/autoPathParam';
import type { SceneMonster } from '#game/base/scene/obj/sceneMonster';
import { CanBeHunted } from '#game/base/scene/sceneObjectQuery';
import { Q_monster } from '#game/data/bean/monsters';
import { Q_npc } from '#game/data/bean/npcs';
import { Q_mission_base } from '#game/data/bean/tasks';
import { Q_zone } from '#game/data/bean/zones';
import { KindOfMap, maxLevelsAbovePlayer } from '#game/data/mapKinds';
import { Mgr } from '#game/main/mgr';
import { MapUtil } from '#game/module/map/mapUtil';
import { MasterBucketUtil } from '#game/module/timeactivities/masterBucketUtil';
import { EnumZoneType } from '#game/module/zone/enumZoneType';
import { ConnectMgr } from '#game/net/connectMgr';
import type { Point } from '#platform/point';
import { Bounty } from './bounty';
import type { Goal } from './goal';
import { normalMonster, type Prey, PreyForLevel, PreyWithItem } from './prey';
import { EnumTaskState, EnumTaskType, NpcSubTaskType } from './taskTypes';
import { TaskUtil } from './taskUtil';

const { TASK_MONSTER, TASK_COLLECT_PROPS, TASK_ZONE, TASK_PASS_ZONE } = NpcSubTaskType;
const { TYPE_JQ, TYPE_JJ, TYPE_JY, TYPE_WD } = EnumZoneType;
/** Dungeons that have a page in the dungeon window. */
const listedDungeons: readonly number[] = [TYPE_JQ, TYPE_JJ, TYPE_JY, TYPE_WD];
/** Steps of the main quest that lead into an inner demon's dungeon, and the dungeon's id. */
const innerDemonOf: Readonly<Record<number, number>> = { 10030: 10001, 10072: 10002 };
/** The player stops this far from the first monster of a dungeon, to see it before the fight. */
const cellsFromFirstMonster = 4;
/** `zoneWaitTaskId` for the current step of the main quest. */
export const currentTask = -1;

const dungeonSteps: readonly number[] = [TASK_ZONE, TASK_PASS_ZONE];
export const LeadsToDungeon = (row: Q_mission_base | undefined): row is Q_mission_base =>
  !!row && (dungeonSteps.includes(row.q_mission_type) || row.q_mission_id in innerDemonOf);

const checkMs = 1000;
const restartTravelAfterMs = 2000;
/** A monster this near attacks the player. */
const attackCells = 4;
/** A boss this near needn't be searched for. */
const bossSightCells = 9;

/** Ends dialogues, walks and fights before something new begins. */
export function StopAll(): void {
  Mgr.npc.ForgetNpc();
  Mgr.mainPlayer!.StopAutoPath();
  Mgr.player.StopAutoFightIfOn();
  Mgr.mainPlayer!.oCtrlAutoFight?.ClearLockAutoAttackTarget();
}

const DistanceInCells = (cell: Point): number => ToolMap.CalcDistance(cell, Mgr.mainPlayer!.GetGridPt());

const CurrentPlace = (): string => {
  const { x, y } = Mgr.mainPlayer!.GetGridPt();
  return [Mgr.sceneMap.nMapId, x, y].join();
};

/**
 * True at a boss or a timed event, where the player stays until it is over. Dungeons aren't included. The markets of the
 * chest contest are in a town through which quests lead, so they only count for players who have joined it.
 */
export const IsAtEvent = (): boolean =>
  !Mgr.zone.IsInZoneMap() &&
  (Mgr.zone.isOnTemporaryMap || (Mgr.task.goal.kind === 'event' && MasterBucketUtil.CanTakeChestsHere()));

/** True in a dungeon, and from its countdown on: a team dungeon starts seconds later, over another connection. */
export const IsInOrEnteringDungeon = (): boolean =>
  Mgr.zone.IsInZoneMap() || Mgr.zone.isOnBattleServer || Mgr.uiMgr.IsPanelShowByName('FubenTimeCueExt');

/** True in a dungeon that isn't the one with the id `zone`. The floors of the tower count as one dungeon. */
export function IsInOtherDungeon(zone: number): boolean {
  if (!Mgr.zone.IsInZoneMap()) return false;
  const row = Q_zone.Get(zone);
  if (row?.q_zone_type === TYPE_WD) return Mgr.sceneMap.ZoneType !== TYPE_WD;
  return !JSON.parse(row?.q_mapid ?? '[]').includes(Mgr.sceneMap.nMapId);
}

/** Holds the player's goal, and moves the player to it: a place, monsters, or the next step of a quest. */
export class PlayerGoal {
  protected _goal: Goal = { kind: 'main' };
  /** A quest that starts as soon as the player can walk; 0 for none. */
  waitTaskId = 0;
  /** A quest that starts after the next change of map; 0 for none. */
  zoneWaitTaskId = currentTask;
  protected readonly _bounty = new Bounty();

  get goal(): Readonly<Goal> {
    return this._goal;
  }

  /** True if the player does what was chosen with a tap, or walks beside the cart of an escort. */
  protected get _isGoingByChoice(): boolean {
    return !!this._goal.isChosen || Mgr.convoy.isHuSong;
  }

  /** True if a quest or event that starts by itself may replace the goal. */
  get isInterruptible(): boolean {
    return !this._isGoingByChoice && !IsAtEvent();
  }

  /** Any new goal ends following the captain, and replaces a quest that waits to start. */
  protected _SetGoal(goal: Goal): void {
    this.LeaveCaptain();
    this.waitTaskId = 0;
    this._goal = goal;
  }

  /** Stops following the captain. Only needed by taps that set no new goal. */
  LeaveCaptain(): void {
    if (this._goal.kind !== 'captain') return;
    this._goal = { kind: 'none' };
    Mgr.team.OnParted();
  }

  /** Sets a goal that the player has chosen with a tap. The caller moves the player. */
  SetChosenGoal(goal: Goal): void {
    this._SetGoal({ ...goal, isChosen: true });
  }

  /**
   * Makes an event the player's goal, before the server has answered. If it refuses, the goal before the event is set
   * again, also after several taps.
   */
  JoinEvent(): void {
    this.SetChosenGoal({ kind: 'event', before: this._goal.before ?? this._goal });
  }

  /** Calls back after a second, or later as soon as `IsReady` returns true, unless the goal has changed. */
  protected _CallLater(Act: () => void, IsReady = () => true): void {
    const { _goal: goal } = this;
    const Check = () => {
      if (this._goal !== goal) return;
      if (IsReady()) Act();
      else TimerUtil.SetTimeout(this, Check, checkMs);
    };
    TimerUtil.SetTimeout(this, Check, checkMs);
  }

  /** True if the player is doing this quest now. */
  protected IsUnderWay(taskModelId: number): boolean {
    return taskModelId === this._goal.task;
  }

  /** True if the player has stopped on the way to the goal, or has stopped the fight for its quest. */
  protected get _isStopped(): boolean {
    return this._goal.travel === null;
  }

  protected get _isMovingOrFighting(): boolean {
    const player = Mgr.mainPlayer!;
    return player.IsMoving() || Mgr.player.isAutoFight || !!player.oCtrlAutoFight?.nAutoAttackGID;
  }

  /**
   * Marks the goal as stopped by the player. In a dungeon only a walk there is: the quest or hunt that the dungeon has
   * interrupted goes on afterwards.
   */
  protected _StopTravel(): void {
    if (this._goal.travel || !Mgr.zone.isOnTemporaryMap) this._goal.travel = null;
  }

  // Walks to a chosen place

  /** Called when the player taps a target in the tracker of a dungeon or boss, which leaves the goal as it is. */
  FightAt(cell: Point): void {
    this.LeaveCaptain();
    // Otherwise an earlier walk would start again there, before the server has started auto-fight.
    this._StopTravel();
    Mgr.mainPlayer?.oCtrlAutoPath?.MoveByCrossMap(Mgr.sceneMap.nMapId, cell, AutoPathParam.CreateAutoFight());
  }

  /** Called when the player taps a place on a map, or the monster `model` that lives there. `end` runs on arrival. */
  TravelTo(map: number, cell: Point, end = new AutoPathParam(), model = 0): void {
    const prey = model ? { model, map, cell } : undefined;
    const isOpenMap = KindOfMap(map) === 'land';
    const kind = !isOpenMap ? 'event' : prey ? 'hunt' : 'place';
    const Start = () => this._Travel({ kind, isChosen: true, prey }, map, cell, end);
    if (map === Mgr.sceneMap.nMapId) Start();
    else if (KindOfMap(map) === 'valley') Mgr.monster.ShowValleyPage(map);
    else if (MapUtil.CanEnter(map, isOpenMap ? maxLevelsAbovePlayer : 0)) Mgr.zone.LeaveDungeonThen(Start);
  }

  private _Travel(goal: Goal, map: number, cell: Point, end: AutoPathParam, isFly = false): void {
    const player = Mgr.mainPlayer;
    if (!player) return;
    // A stunned player stands at the same place when the walk starts again.
    const from = player.IsCanDoRun(true) ? CurrentPlace() : '';
    const travelling: Goal = {
      ...goal,
      travel: { since: TimerUtil.GetTimer(), from, map },
      Start: () => this._Travel(goal, map, cell, end, isFly),
    };
    this._SetGoal(travelling);
    StopAll();
    const arrival = AutoPathParam.CreateCallBack(() => {
      travelling.travel = goal.kind === 'hunt' ? undefined : null;
      end.Execute();
    });
    arrival.leadsToNpc = end.leadsToNpc;
    player.oCtrlAutoPath?.MoveByCrossMap(map, cell, arrival, null, isFly);
  }

  /** Starts the goal again as soon as the player is idle, unless the player steers before. */
  protected _StartAgainWhenIdle(): void {
    const { travel } = this._goal;
    if (travel) travel.from = '';
    else this._goal.travel = { since: TimerUtil.GetTimer(), from: '' };
  }

  /** Starts the walk again if a fight or a large animation has ended it. */
  protected _ContinueTravel(travel: NonNullable<Goal['travel']>): void {
    const { since, from, map } = travel;
    // Where the player is will only be known after the reconnection.
    if (ConnectMgr.isReconnect) return;
    const isThere = map === Mgr.sceneMap.nMapId;
    if (isThere) travel.hasLanded = true;
    if (this._isMovingOrFighting || TimerUtil.GetTimer() < since + restartTravelAfterMs) return;
    // Ends the walk if the player has left its map, has steered, or can't get away from here.
    const isOver = (travel.hasLanded && !isThere) || Mgr.mainPlayer!.HasActedSince(since) || from === CurrentPlace();
    if (isOver) this._goal.travel = null;
    else this._goal.Start?.();
  }

  // Hunting

  /** Starts a hunt for an item, or for experience. Returns false if the player may not enter the map. */
  GoHunting(isChosen = false, item = 0): boolean {
    const { level } = Mgr.player.mainPlayer.attributeData;
    const prey = item ? PreyWithItem(item, level) : undefined;
    const place = prey ?? PreyForLevel(level);
    if (!place || (isChosen && !MapUtil.CanEnter(place.map))) return false;
    const Start = () =>
      this._Travel({ kind: 'hunt', isChosen, prey }, place.map, place.cell, AutoPathParam.CreateAutoFight(), true);
    if (isChosen) {
      Mgr.uiMgr.HideWindows(Mgr.tips.cues.strip);
      Mgr.zone.LeaveDungeonThen(Start);
    } else Start();
    return true;
  }

  /** The monster on this map that the quest still needs, or that the player has chosen. */
  private get _prey(): Prey | undefined {
    const { task = 0 } = this._goal;
    let { prey } = this._goal;
    if (!prey && Q_mission_base.Get(task)?.q_mission_type === TASK_MONSTER) {
      const { mapId: map, pos: cell } = TaskUtil.GetTaskCondition(task);
      const [model] = TaskUtil.MissingModels(Mgr.task.GetTaskInfo(task));
      if (model && cell) prey = { model, map, cell };
    }
    return prey?.map === Mgr.sceneMap.nMapId ? prey : undefined;
  }

  /** Returns the next monster for auto-fight: the one that is hunted, another only if it is about to attack. */
  ChoosePrey(): SceneMonster | null {
    const { _prey: prey } = this;
    if (!prey) return Mgr.sceneObj.GetNearestMonster();
    const IsClose = (monster: SceneMonster) => DistanceInCells(monster.GetGridPt()) <= attackCells;
    return Mgr.sceneObj.GetNearestMonster(null, prey.model) ?? Mgr.sceneObj.GetNearestMonster(IsClose);
  }

  /**
   * Goes to the hunted monster, which others may fight far from its place, or waits where it respawns. Returns false if
   * none is hunted on this map.
   */
  WaitForRespawn(): boolean {
    const { _prey: prey } = this;
    if (!prey) return false;
    const monster = Mgr.sceneObj.aMonsterList.find((one) => one.nBodyModelId === prey.model && CanBeHunted(one));
    const cell = monster?.GetGridPt() ?? prey.cell;
    if (DistanceInCells(cell) > attackCells && Mgr.mainPlayer!.IsCanDoRun())
      Mgr.mainPlayer!.oCtrlAutoPath?.RunToPt(cell, AutoPathParam.CreateAutoFight(), true);
    return true;
  }

  protected get _isFacingBoss(): boolean {
    const { _prey: prey } = this;
    if (!prey || Q_monster.Get(prey.model)?.q_monster_type === normalMonster) return false;
    const boss = Mgr.sceneObj.GetNearestMonster(null, prey.model);
    return !!boss && DistanceInCells(boss.GetGridPt()) <= bossSightCells;
  }

  // Steps of quests

  /** Starts the quest's next step: a walk to an NPC or to monsters, or a dungeon. */
  protected _StartStep(row: Q_mission_base): void {
    if (this.DoSpecialTask(row)) return;
    const { mapId, pos, conditionId } = TaskUtil.GetTaskCondition(row.q_mission_id);
    const Walk = (end: AutoPathParam, cell: Point | null = pos, isFly = false) => {
      if (cell) this.WalkForQuest(row, mapId, cell, end, row.q_coordinate ?? '', isFly);
    };
    switch (row.q_mission_type) {
      case TASK_ZONE:
      case TASK_PASS_ZONE:
        if (!this._ShowDungeonPage(row, conditionId)) this._EnterDungeon(conditionId, row.q_mission_id);
        break;
      case TASK_MONSTER:
        Walk(AutoPathParam.CreateAutoFight(), pos, row.q_mission_mainType === EnumTaskType.CONQUER);
        break;
      case TASK_COLLECT_PROPS:
        Walk(AutoPathParam.CreateSelectNpc(conditionId));
        break;
      default: {
        const npc = Q_npc.Get(TaskUtil.GetNpcIdByTask(row.q_mission_id, EnumTaskState.STATE_UNSUBMIT));
        if (npc) Walk(AutoPathParam.CreateSelectNpc(npc.q_id), { x: npc.q_x, y: npc.q_y });
      }
    }
  }

  /** Walks to a place of the goal's quest. Until the arrival, the walk goes on after a fight. */
  WalkForQuest(
    row: Q_mission_base,
    map: number,
    cell: Point,
    end: AutoPathParam,
    path: string | null,
    isFly = false,
  ): void {
    const { _goal: goal } = this;
    const arrival = new AutoPathParam(end.nType, end.data);
    arrival.Execute = () => {
      goal.travel = undefined;
      end.Execute();
    };
    this.WhenFree(row, () => {
      goal.travel = { since: TimerUtil.GetTimer(), from: CurrentPlace(), map };
      Mgr.mainPlayer?.oCtrlAutoPath?.MoveByCrossMap(map, cell, arrival, path, isFly);
    });
  }

  /** Calls back at once if the player can walk. Otherwise the quest starts again later. */
  WhenFree({ q_mission_id }: Q_mission_base, Act: () => void): void {
    if (Mgr.mainPlayer?.IsCanDoRun(true)) Act();
    else this.waitTaskId = q_mission_id;
  }

  /**
   * Shows the dungeon in its window, where the player decides. Returns false for the main quest, which enters at once.
   */
  protected _ShowDungeonPage({ q_mission_mainType }: Q_mission_base, zone: number): boolean {
    const type = Q_zone.Get(zone)?.q_zone_type ?? 0;
    const isShown =
      q_mission_mainType !== EnumTaskType.TYPE_MAIN && listedDungeons.includes(type) && !Mgr.zone.IsInZoneMap();
    if (isShown) Mgr.uiMgr.ShowPanelByType('BattlePanelExt').ChangeView(type, true, zone);
    return isShown;
  }

  /**
   * Enters the dungeon, where the quest starts again. Called inside, walks to the first monster and starts auto-fight.
   */
  private _EnterDungeon(zone: number, taskModelId: number): void {
    if (!Mgr.zone.IsInZoneMap()) {
      this.zoneWaitTaskId = taskModelId;
      Mgr.zone.SendReqZoneEnterToGameMessage(zone);
      return;
    }
    const monster = Mgr.sceneObj.GetNearestMonster();
    if (!monster) return;
    const { x, y } = monster.oServPt;
    const beside = { x: x - cellsFromFirstMonster, y };
    const goal = Mgr.sceneMap.IsGridCanMove(beside.x, y) ? beside : monster.oServPt;
    Mgr.mainPlayer?.oCtrlAutoPath?.RunToPt(goal, AutoPathParam.CreateAutoFight());
  }

  /** Starts the quest's next step if it is a special one. Returns false if it isn't. */
  DoSpecialTask(row: Q_mission_base): boolean {
    if (row.q_mission_mainType === EnumTaskType.CONQUER && this._bounty.StartStep(row)) return true;
    const zone = innerDemonOf[row.q_mission_id];
    if (zone) this._EnterDungeon(zone, row.q_mission_id);
    return zone !== undefined;
  }
}
