import { TimerUtil } from '#engine/utils/timerUtil';
import { AutoPathParam } from '#game/base/scene/control/autoPathParam';
import type { SceneMonster } from '#game/base/scene/obj/sceneMonster';
import { Q_monster } from '#game/data/bean/monsters';
import { Q_mission_base } from '#game/data/bean/tasks';
import { daring, KindOfMap } from '#game/data/mapKinds';
import { Mgr } from '#game/main/mgr';
import { MapUtil } from '#game/module/map/mapUtil';
import { MasterBucketUtil } from '#game/module/timeactivities/masterBucketUtil';
import type { Point } from '#platform/point';
import type { Goal } from './goal';
import { normalMonster, type Prey, PreyForLevel, PreyWithItem } from './prey';
import { QuestSteps } from './questSteps';
import { NpcSubTaskType } from './taskTypes';
import { TaskUtil } from './taskUtil';

const checkMs = 1000;
/** A walk is started again at the earliest this long after it began. */
const restartTravelAfterMs = 2000;
/** A monster this near attacks the player. */
const attackCells = 4;
/** A boss this near needn't be searched for. */
const bossSightCells = 9;

/** Deselects the NPC to whom the player has talked: the next attack isn't aimed at it. */
export function DeselectNpc(): void {
  const { nCurtargetgid: selected } = Mgr.map;
  if (Mgr.sceneObj.aNpcList.some(({ nGid }) => nGid === selected)) Mgr.map.SelTarget(null);
}

/** NPCs that were to talk to the player don't any more. */
export function StopTalking(): void {
  Mgr.npc.ForgetNpc();
  DeselectNpc();
}

export function StopWalkingAndFighting(): void {
  StopTalking();
  Mgr.mainPlayer!.StopAutoPath();
  Mgr.player.LeaveAutoFight();
  Mgr.mainPlayer!.oCtrlAutoFight?.ClearLockAutoAttackTarget();
}

const CellsTo = ({ x, y }: Point): number => {
  const at = Mgr.mainPlayer!.GetGridPt();
  return Math.hypot(x - at.x, y - at.y);
};

const CurrentPlace = (): string => {
  const { x, y } = Mgr.mainPlayer!.GetGridPt();
  return [Mgr.sceneMap.nMapId, x, y].join();
};

/** True at a boss or a timed event, where the player stays until it is over. Dungeons have ends of their own. */
export const IsAtEvent = (): boolean =>
  !Mgr.zone.IsInZoneMap() &&
  (Mgr.zone.isCalled || (!!MasterBucketUtil.CheckActivityIsOpen() && MasterBucketUtil.CheckPlayerInActivityMapArea()));

/** True in a dungeon, and from the countdown on: a team dungeon comes seconds later, over another connection. */
export const IsInOrEnteringDungeon = (): boolean =>
  Mgr.zone.IsInZoneMap() || Mgr.zone.isAbroad || Mgr.uiMgr.IsPanelShowByName('FubenTimeCueExt');

/** Keeps the player's goal, walks to the places that the player has chosen, and knows which monsters to hunt. */
export class PlayerGoal extends QuestSteps {
  protected _goal: Goal = { kind: 'main' };

  get goal(): Readonly<Goal> {
    return this._goal;
  }

  /** True if something that comes by itself may replace the goal. */
  get isInterruptible(): boolean {
    return !this._goal.isChosen && !Mgr.convoy.isHuSong && !IsAtEvent();
  }

  /** Any new goal ends following the captain. */
  protected _SetGoal(goal: Goal): void {
    this.LeaveCaptain();
    this._goal = goal;
  }

  /** The player goes on alone. Taps that only move the player call this, too; those that set a goal needn't. */
  LeaveCaptain(): void {
    if (this._goal.kind !== 'captain') return;
    this._goal = { kind: 'none' };
    Mgr.team.OnParted();
  }

  /** Sets a goal that the player has chosen with a tap, and to which the caller takes the player. */
  Choose(goal: Goal): void {
    this._SetGoal({ ...goal, isChosen: true });
  }

  /** Calls back in a second, or as soon as `IsReady` after that, unless the player has another goal by then. */
  protected _Later(Act: () => void, IsReady = () => true): void {
    const { _goal: goal } = this;
    const Check = () => {
      if (this._goal !== goal) return;
      if (IsReady()) Act();
      else TimerUtil.SetTimeout(this, Check, checkMs);
    };
    TimerUtil.SetTimeout(this, Check, checkMs);
  }

  /** True on the way for this quest, not only if the player has it. */
  protected IsUnderWay(taskModelId: number): boolean {
    return taskModelId === this._goal.task;
  }

  protected get _isAtWork(): boolean {
    const player = Mgr.mainPlayer!;
    return player.IsMoving() || Mgr.player.isAutoFight || !!player.oCtrlAutoFight?.nAutoAttackGID;
  }

  // Walks to a chosen place

  /** The player has tapped a place on any map, or the monster `model` that lives there. `end` follows the arrival. */
  GoTo(map: number, cell: Point, end = new AutoPathParam(), model = 0): void {
    const prey = model ? { model, map, cell } : undefined;
    const isOpenMap = KindOfMap(map) === 'land';
    const kind = !isOpenMap ? 'event' : prey ? 'hunt' : 'place';
    const Start = () => this._Travel({ kind, isChosen: true, prey }, map, cell, end);
    if (map === Mgr.sceneMap.nMapId) Start();
    else if (KindOfMap(map) === 'valley') Mgr.monster.ShowValley(map);
    else if (MapUtil.CanEnter(map, isOpenMap ? daring : 0)) Mgr.zone.SetOut(Start);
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
    StopWalkingAndFighting();
    const arrival = AutoPathParam.CreateCallBack(() => {
      travelling.travel = null;
      end.Execute();
    });
    arrival.isMeeting = end.isMeeting;
    player.oCtrlAutoPath?.MoveByCrossMap(map, cell, arrival, null, isFly);
  }

  /** Starts the walk again if a fight or a large animation has ended it. */
  protected _ContinueTravel(travel: NonNullable<Goal['travel']>): void {
    const { since, from, map } = travel;
    const isThere = map === Mgr.sceneMap.nMapId;
    if (isThere) travel.hasLanded = true;
    if (this._isAtWork || TimerUtil.GetTimer() < since + restartTravelAfterMs) return;
    // The player has been carried away from there, has steered, or can't get away from here.
    const isOver = (travel.hasLanded && !isThere) || Mgr.mainPlayer!.HasActedSince(since) || from === CurrentPlace();
    if (isOver) this._goal.travel = null;
    else this._goal.Start?.();
  }

  // Hunting

  /**
   * Hunts monsters that drop `item`, or else those of the player's level. `isChosen` is false if the hunt only passes the
   * time. Returns false if the player may not enter their map.
   */
  GoHunting(isChosen = false, item = 0): boolean {
    const { level } = Mgr.player.mainPlayer.attributeData;
    const prey = item ? PreyWithItem(item, level) : undefined;
    const place = prey ?? PreyForLevel(level);
    if (!place || (isChosen && !MapUtil.CanEnter(place.map))) return false;
    const Start = () =>
      this._Travel({ kind: 'hunt', isChosen, prey }, place.map, place.cell, AutoPathParam.CreateAutoFight(), true);
    if (isChosen) {
      Mgr.uiMgr.HideWindows();
      Mgr.zone.SetOut(Start);
    } else Start();
    return true;
  }

  /** The monster on this map that the quest still needs, or that the player has chosen. */
  private get _prey(): Prey | undefined {
    const { task = 0 } = this._goal;
    let { prey } = this._goal;
    if (!prey && Q_mission_base.Get(task)?.q_mission_type === NpcSubTaskType.TASK_MONSTER) {
      const info = Mgr.task.GetTaskInfo(task);
      const { mapId: map, pos: cell } = TaskUtil.GetTaskCondition(task);
      const missing = info && TaskUtil.GetTaskComplate(task, info).find(([reached, needed]) => reached < needed);
      if (missing && cell) prey = { model: Number(missing[2]), map, cell };
    }
    return prey?.map === Mgr.sceneMap.nMapId ? prey : undefined;
  }

  /** Returns the next monster for auto-fight: the one that is hunted, another only if it is about to attack. */
  ChoosePrey(): SceneMonster | null {
    const { _prey: prey } = this;
    if (!prey) return Mgr.sceneObj.GetNearestMonster();
    const IsClose = (monster: SceneMonster) => CellsTo(monster.GetGridPt()) <= attackCells;
    return Mgr.sceneObj.GetNearestMonster(null, prey.model) ?? Mgr.sceneObj.GetNearestMonster(IsClose);
  }

  /** Goes to where the hunted monster respawns. False if none is hunted on this map. */
  AwaitPrey(): boolean {
    const { _prey: prey } = this;
    if (!prey) return false;
    if (CellsTo(prey.cell) > attackCells && Mgr.mainPlayer!.IsCanDoRun())
      Mgr.mainPlayer!.oCtrlAutoPath?.RunToPt(prey.cell, AutoPathParam.CreateAutoFight(), true);
    return true;
  }

  /** True if the boss for which the player has come is in sight. */
  protected get _isFacingBoss(): boolean {
    const { _prey: prey } = this;
    if (!prey || Q_monster.Get(prey.model)?.q_monster_type === normalMonster) return false;
    const boss = Mgr.sceneObj.GetNearestMonster(null, prey.model);
    return !!boss && CellsTo(boss.GetGridPt()) <= bossSightCells;
  }
}
