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
import { assign } from '#platform/assign';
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

/** The server may take this long to begin what it was asked for. */
const startMs = 2000;
/** On a slow connection a dungeon opens, and a quest is handed in, after this time at the latest. */
export const maxAnswerMs = 5000;
/** A monster this near attacks the player. */
const attackCells = 4;
/** A boss this near needn't be searched for. */
const bossSightCells = 18;

/** Ends dialogues, walks and fights before something new begins. */
export function StopAll(): void {
  Mgr.npc.ForgetNpc();
  Mgr.mainPlayer!.StopAutoPath();
  Mgr.player.StopAutoFightIfOn();
  Mgr.mainPlayer!.oCtrlAutoFight?.ClearLockAutoAttackTarget();
}

const DistanceInCells = (cell: Point): number => ToolMap.CalcDistance(cell, Mgr.mainPlayer!.GetGridPt());

/**
 * True at a boss or a timed event, where the player stays until it is over. Dungeons aren't included. The markets of the
 * chest contest are in a town through which quests lead, so they only count for players who have joined it.
 */
export const IsAtEvent = (): boolean =>
  !Mgr.zone.IsInZoneMap() &&
  (Mgr.zone.isOnTemporaryMap || (Mgr.task.goal.kind === 'event' && MasterBucketUtil.CanTakeChestsHere()));

/** True during the countdown of a dungeon. That of a team dungeon begins outside, over another connection. */
export const IsEnteringDungeon = (): boolean =>
  Mgr.zone.isOnBattleServer || Mgr.uiMgr.IsPanelShowByName('FubenTimeCueExt');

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
  /** Before this time nothing starts again: the server may still be about to answer. */
  protected _restartAt = 0;
  /** Starts in a row that have led to nothing. */
  protected _vainStarts = 0;
  protected readonly _bounty = new Bounty();

  get goal(): Readonly<Goal> {
    return this._goal;
  }

  /**
   * True if the goal's quest or event is over, also between two steps of the main quest. A hunt that passes the time is
   * over as soon as the next step has come.
   */
  protected get _isOver(): boolean {
    const { kind, isChosen, task, stage } = this._goal;
    if (stage === 'over') return true;
    if (task) return !Mgr.task.GetTaskInfo(task);
    return kind === 'main' || (kind === 'hunt' && !isChosen && Mgr.task.aCurTaskId > 0);
  }

  /** True if the player does what was chosen with a tap, is at a chosen place, or walks beside the cart of an escort. */
  protected get _isGoingByChoice(): boolean {
    const { isChosen, stage } = this._goal;
    return (!!isChosen && stage !== 'stopped' && !this._isOver) || Mgr.convoy.isHuSong;
  }

  /** True if a quest or event that starts by itself may replace the goal. */
  get isInterruptible(): boolean {
    return !this._isGoingByChoice && !IsAtEvent();
  }

  /**
   * Any new goal ends following the captain, and replaces a quest that waits to start. After an event the last goal goes
   * on, also after several events.
   */
  protected _SetGoal(goal: Goal): void {
    const { _goal: last } = this;
    this.LeaveCaptain();
    this.waitTaskId = 0;
    this._goal = goal.kind === 'event' ? { ...goal, afterwards: last.afterwards ?? last } : goal;
  }

  /** Stops following the captain. Only needed by taps that set no new goal. */
  LeaveCaptain(): void {
    if (this._goal.kind !== 'captain') return;
    this._goal = { kind: 'none' };
    Mgr.team.OnParted();
  }

  /** Called when the player taps something on the map: ends a chosen walk. A quest goes on afterwards. */
  EndChosenWalk(): void {
    this.LeaveCaptain();
    if (this._goal.task || this._goal.stage !== 'onTheWay') return;
    this._goal.stage = 'stopped';
    Mgr.mainPlayer?.StopAutoPath();
  }

  /** Sets a goal that the player has chosen with a tap, and ends the earlier walk. The caller moves the player. */
  SetChosenGoal(goal: Goal): void {
    Mgr.mainPlayer?.StopAutoPath();
    this._SetGoal({ ...goal, isChosen: true });
  }

  /** True if the player is doing this quest now. */
  protected IsUnderWay(taskModelId: number): boolean {
    return taskModelId === this._goal.task;
  }

  /** Gives up a quest, though it isn't handed in. What comes next starts by itself. */
  EndQuest(taskModelId: number): void {
    if (this.IsUnderWay(taskModelId)) this._goal.stage = 'over';
  }

  /** Gives the server this time before anything starts again. */
  protected WaitForServer(ms = startMs): void {
    this._restartAt = TimerUtil.GetTimer() + ms;
  }

  /** Lets the goal go on as soon as the player is free. */
  protected GoOnSoon(): void {
    this._restartAt = this._vainStarts = 0;
  }

  /** Stops the goal. In a dungeon only a walk there: the quest or hunt that the dungeon has interrupted goes on. */
  protected _StopGoal(): void {
    if (!Mgr.zone.isOnTemporaryMap || this._goal.map === Mgr.sceneMap.nMapId) this._goal.stage = 'stopped';
  }

  // Walks to a chosen place

  /** Called when the player taps a target in the tracker of a dungeon or boss, which leaves the goal as it is. */
  FightAt(cell: Point): void {
    this.LeaveCaptain();
    // Otherwise an earlier walk would start again there, before the server has started auto-fight.
    this._StopGoal();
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

  protected _Travel(goal: Goal, map: number, cell: Point, end: AutoPathParam, isFly = false): void {
    const player = Mgr.mainPlayer;
    if (!player) return;
    this._SetGoal({ ...goal, Start: () => this._Travel(goal, map, cell, end, isFly) });
    StopAll();
    this.SetOut(map, cell, end, null, isFly);
  }

  /** Walks to a place of the goal. `path` is a quest's own route, see `MoveByCrossMap`. */
  SetOut(map: number, cell: Point, end: AutoPathParam, path: string | null, isFly = false): void {
    const { _goal: goal } = this;
    assign(goal, { map, stage: 'onTheWay' });
    this.WaitForServer();
    const arrival = new AutoPathParam(end.nType || AutoPathParam.ENDDO_CALLBACK, end.data);
    arrival.Execute = () => {
      goal.stage = goal.task || goal.kind === 'hunt' ? 'there' : 'arrived';
      end.Execute();
    };
    Mgr.mainPlayer?.oCtrlAutoPath?.MoveByCrossMap(map, cell, arrival, path, isFly);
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

  protected get _isHuntingBoss(): boolean {
    const { _prey: prey } = this;
    return !!prey && Q_monster.Get(prey.model)?.q_monster_type !== normalMonster;
  }

  protected get _isFacingBoss(): boolean {
    const boss = this._isHuntingBoss && Mgr.sceneObj.GetNearestMonster(null, this._prey!.model);
    return !!boss && DistanceInCells(boss.GetGridPt()) <= bossSightCells;
  }

  // Steps of quests

  /** Starts the quest's next step: a walk to an NPC or to monsters, or a dungeon. */
  protected _StartStep(row: Q_mission_base): void {
    if (this.DoSpecialTask(row)) return;
    const { mapId, pos, conditionId } = TaskUtil.GetTaskCondition(row.q_mission_id);
    const Walk = (end: AutoPathParam, cell: Point | null = pos, isFly = false) => {
      if (cell) this.SetOut(mapId, cell, end, row.q_coordinate ?? '', isFly);
    };
    switch (row.q_mission_type) {
      case TASK_ZONE:
      case TASK_PASS_ZONE:
        // A player who closes the page has decided against the dungeon.
        if (this._ShowDungeonPage(row, conditionId)) this._goal = { kind: 'none' };
        else this._EnterDungeon(conditionId, row.q_mission_id);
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
      this.WaitForServer(maxAnswerMs);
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
