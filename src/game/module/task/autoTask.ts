import { CustomControl } from '#game/base/input/customControl';
import { AutoPathParam } from '#game/base/scene/control/autoPathParam';
import { Q_npc } from '#game/data/bean/npcs';
import { Q_mission_base } from '#game/data/bean/tasks';
import { Q_zone } from '#game/data/bean/zones';
import { Mgr } from '#game/main/mgr';
import { EnumZoneType } from '#game/module/zone/enumZoneType';
import { ParseUtil } from '#game/utils/parseUtil';
import type { Point } from '#platform/point';
import { Bounty } from './bounty';
import { EnumTaskState, EnumTaskType, NpcSubTaskType } from './taskTypes';
import { TaskUtil } from './taskUtil';

const { TASK_MONSTER, TASK_COLLECT_PROPS, TASK_ZONE, TASK_PASS_ZONE } = NpcSubTaskType;
const { TYPE_DAY, TYPE_GUILD } = EnumTaskType;
const { TYPE_JQ, TYPE_JJ, TYPE_JY, TYPE_WD, TYPE_XINGMO } = EnumZoneType;
/** Dungeons that have a page in the dungeon window. */
const listedDungeons: readonly number[] = [TYPE_JQ, TYPE_JJ, TYPE_JY, TYPE_WD];
/** Steps of the main quest that lead into an inner demon's dungeon, and the dungeon's id. */
const innerDemonOf: Readonly<Record<number, number>> = { 10030: 10001, 10072: 10002 };
/** The dungeon that the quest's step enters; 0 for none. */
const DungeonOf = ({ q_mission_id: id, q_mission_type: type }: Q_mission_base): number =>
  innerDemonOf[id] ?? (type === TASK_ZONE || type === TASK_PASS_ZONE ? TaskUtil.GetTaskCondition(id).conditionId : 0);
/** `zoneWaitTaskId` for the current step of the main quest. */
const currentTask = -1;

/**
 * Takes the player to a quest's next step. Only a tap begins a quest, or the server with a new one: after an
 * interruption, the player taps the quest's line again. Only a talk begins again by itself, after a lost connection.
 */
export class AutoTask {
  /** False while a large cue is shown: the next step of the main quest begins after it. */
  isAutoTask = true;
  /** A quest that begins as soon as the player can walk; 0 for none. */
  waitTaskId = 0;
  /** A quest that begins after the next landing; 0 for none. */
  zoneWaitTaskId = currentTask;
  /** The quest that was begun last; 0 if the player has chosen something else since. */
  protected _begunTaskId = 0;
  protected readonly _bounty = new Bounty();

  /** Takes the player to the quest's next step, and starts what is to be done there. */
  AutoTask(taskModelId: number): void {
    const row = Q_mission_base.Get(taskModelId);
    const player = Mgr.mainPlayer;
    if (!row || !Mgr.task.GetTaskInfo(taskModelId) || !player || Mgr.sceneMap.bChangingState) return;
    Mgr.zone.LeaveContest();
    // No way leads out of a dungeon, but the server may let the player change to another one.
    if (Mgr.zone.IsInZoneMap() && !this._IsOnThisMap(row) && !this._LeadsToOtherDungeon(row)) {
      this.zoneWaitTaskId = taskModelId;
      return;
    }
    Mgr.player.StopAll(this._IsOnThisMap(row), false);
    this._begunTaskId = taskModelId;
    if (!Mgr.sceneAction.oCtrlObject || !player.IsCanDoRun(true)) this.waitTaskId = taskModelId;
    else if (!this._DoSpecialTask(row)) this._StartStep(row);
  }

  /** Forgets the quest under way, and the one that was to begin as soon as the player can walk or has landed. */
  DropTasks(isLeaving = false): void {
    this._begunTaskId = this.waitTaskId = 0;
    if (isLeaving || (!Mgr.sceneAction.oCtrlObject && !this._MustWait(this.zoneWaitTaskId, true)))
      this.zoneWaitTaskId = 0;
  }

  /** Forgets the quest that was to begin as soon as the player can walk. One that is under way goes on. */
  DropWaitingTask(): void {
    this.waitTaskId = 0;
  }

  /** Forgets a tapped quest that couldn't begin yet, and the monster that an NPC summons for one. */
  DropTappedTask(): void {
    this._bounty.DropSummons();
    if (this.waitTaskId === this._begunTaskId) this.waitTaskId = 0;
  }

  /** Called when a large cue has closed, or the window that it has opened. Auto-fight has gone on, and still does. */
  StartAutoTask(): void {
    this.isAutoTask = true;
    if (!Mgr.player.isAutoFight) this.BeginByItself(Mgr.task.aCurTaskId);
  }

  /** Called when a large cue opens. Escorts and the way to the captain go on behind it: nothing would begin them again. */
  StopAutoTask(): void {
    this.isAutoTask = false;
    const goesOn = Mgr.convoy.isHuSong || Mgr.team.followState;
    if (Mgr.sceneAction.oCtrlObject && Mgr.mainPlayer!.IsMoving() && !goesOn) Mgr.map.StopPlayer();
  }

  /**
   * Begins a quest without a tap. What the player would lose comes first: a dungeon or a boss, an escort, and the captain
   * who is followed.
   */
  protected BeginByItself(taskModelId: number, isLanding = false): void {
    // A quest that has waited for a landing may be over.
    if (!Mgr.task.GetTaskInfo(taskModelId)) return;
    if (this._MustWait(taskModelId, isLanding)) this.zoneWaitTaskId = taskModelId;
    else if (!Mgr.convoy.isHuSong && !Mgr.team.followState) {
      this.waitTaskId = taskModelId;
      // Steering doesn't drop it any more: a bounty's aims are reached, or another round of the same quest has come.
      if (taskModelId === this._begunTaskId) this._begunTaskId = 0;
    }
  }

  /**
   * True if the quest would end a contest, or lead away from a dungeon or a boss's map. Some of those have quests of
   * their own. In a dungeon a step of the main quest begins only with the landing.
   */
  private _MustWait(taskModelId: number, isLanding: boolean): boolean {
    const row = Q_mission_base.Get(taskModelId === currentTask ? Mgr.task.aCurTaskId : taskModelId);
    const isInZone = Mgr.zone.IsInZoneMap();
    const type = row?.q_mission_mainType;
    const mayBeginHere = isLanding || !isInZone || type === TYPE_DAY || type === TYPE_GUILD;
    const isHere = !!row && mayBeginHere && this._IsOnThisMap(row);
    return Mgr.zone.isInContest || ((isInZone || !!Mgr.monster.IsInMonsterMap()) && !isHere);
  }

  /**
   * Called each frame: begins the waiting quest, after steering, after the last drops are picked up, and after a fight by
   * hand, whose next attack would end the way there. A tapped quest doesn't wait for an enemy that was tapped before it.
   */
  CheckAutoTask(): void {
    const player = Mgr.mainPlayer!;
    const { waitTaskId: waiting } = this;
    const isFree = Mgr.sceneAction.oCtrlObject && player.IsCanDoRun(true) && !player.IsActiveState();
    const hasChosenEnemy = player.oCtrlAutoFight?.nAutoAttackGID && Mgr.map.isTargetChosen;
    const isFighting = CustomControl.IsAttacking() || (hasChosenEnemy && waiting !== this._begunTaskId);
    if (!waiting || !this.isAutoTask || !isFree || isFighting || Mgr.pickMgr.isPickingUp) return;
    this.waitTaskId = 0;
    this.AutoTask(waiting);
  }

  /**
   * Called when the map returns after a lost connection: a quest that leads to a talk begins again. Others would lead
   * away from the NPC, also if the player was handing them in.
   */
  ResumeTalk(): void {
    const { _begunTaskId: task } = this;
    const row = Q_mission_base.Get(task);
    const type = row?.q_mission_type;
    if (!row || type === TASK_MONSTER || type === TASK_COLLECT_PROPS || DungeonOf(row)) return;
    const npc = TaskUtil.GetNpcIdByTask(task, EnumTaskState.STATE_UNSUBMIT);
    if (npc && npc === Mgr.npc.partnerModelId && Mgr.task.IsDone(task)) this.waitTaskId = task;
  }

  /** Called after the landing on a map. */
  OnLanded(): void {
    // A quest that has come during the change of the map may have to wait for the next one.
    const waiting = this.zoneWaitTaskId || this.waitTaskId;
    this.zoneWaitTaskId = this.waitTaskId = 0;
    this.BeginByItself(waiting === currentTask ? Mgr.task.aCurTaskId : waiting, true);
    // At once: what else leads the player from here comes later, and replaces it. It can't recall a teleport, so a quest
    // doesn't begin before what the player has chosen when leaving a dungeon.
    if (!Mgr.zone.hasActionAfterLeaving) this.CheckAutoTask();
  }

  /** True if the quest's monsters, plants or NPC are on this map. */
  private _IsOnThisMap(row: Q_mission_base): boolean {
    return !DungeonOf(row) && TaskUtil.GetTaskCondition(row.q_mission_id).mapId === Mgr.sceneMap.nMapId;
  }

  /** True if the quest leads to another dungeon than the one where the player is. */
  private _LeadsToOtherDungeon(row: Q_mission_base): boolean {
    const dungeon = DungeonOf(row);
    return !!dungeon && !ParseUtil.ReadList(Q_zone.Get(dungeon)?.q_mapid).includes(Mgr.sceneMap.nMapId);
  }

  private _StartStep(row: Q_mission_base): void {
    const { q_mission_id: id, q_mission_type: type, q_mission_mainType: list } = row;
    const { mapId, pos, conditionId } = TaskUtil.GetTaskCondition(id);
    const Walk = (cell: Point | null, end: AutoPathParam, isFly = false) => {
      if (cell) Mgr.mainPlayer!.oCtrlAutoPath!.MoveByCrossMap(mapId, cell, end, row.q_coordinate ?? '', isFly);
    };
    if (type === TASK_ZONE || type === TASK_PASS_ZONE) this._EnterZone(conditionId, list === EnumTaskType.TYPE_MAIN);
    else if (type === TASK_MONSTER) {
      const [prey] = TaskUtil.MissingModels(Mgr.task.GetTaskInfo(id));
      Walk(pos, AutoPathParam.CreateAutoFight(prey), list === EnumTaskType.CONQUER);
    } else if (type === TASK_COLLECT_PROPS) Walk(pos, AutoPathParam.CreateSelectNpc(conditionId));
    else {
      const npc = Q_npc.Get(TaskUtil.GetNpcIdByTask(id, EnumTaskState.STATE_UNSUBMIT));
      if (npc) Walk({ x: npc.q_x, y: npc.q_y }, AutoPathParam.CreateSelectNpc(npc.q_id));
    }
  }

  /** Enters a dungeon. The player decides about those that aren't part of the main quest, in their window. */
  private _EnterZone(zone: number, isMainQuest: boolean): void {
    const type = Q_zone.Get(zone)?.q_zone_type ?? 0;
    if (isMainQuest || type === TYPE_XINGMO) Mgr.zone.SendReqZoneEnterToGameMessage(zone);
    else if (listedDungeons.includes(type)) Mgr.uiMgr.ShowPanelByType('BattlePanelExt').ChangeView(type, true, zone);
  }

  /** Returns false if the quest's next step is an ordinary one. */
  private _DoSpecialTask(row: Q_mission_base): boolean {
    if (row.q_mission_mainType === EnumTaskType.CONQUER && this._bounty.StartStep(row)) return true;
    const zone = innerDemonOf[row.q_mission_id];
    if (zone) Mgr.zone.SendReqZoneEnterToGameMessage(zone);
    return !!zone;
  }
}
