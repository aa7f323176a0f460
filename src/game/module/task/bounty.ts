import { TimerUtil } from '#engine/utils/timerUtil';
import { AutoPathParam } from '#game/base/scene/control/autoPathParam';
import { Q_npc } from '#game/data/bean/npcs';
import type { Q_mission_base } from '#game/data/bean/tasks';
import { Mgr } from '#game/main/mgr';
import { EnumTaskState, NpcSubTaskType } from './taskTypes';
import { TaskUtil } from './taskUtil';

/** Time in which a summoned monster appears. */
const summonMs = 2500;
/** After `maxSummons` attempts without a monster, the next attempt waits this long. */
const summonAgainAfterMs = 120_000;
const maxSummons = 2;

function AttackNearest(modelId: number): boolean {
  const monster = Mgr.sceneObj.GetNearestMonster(null, modelId);
  if (monster) Mgr.mainPlayer?.oCtrlAutoPath?.RunToPt(monster.oServPt, AutoPathParam.CreateAutoFight(), true);
  return Boolean(monster);
}

/** The steps that only bounty quests have: summoning the monster, and getting the reward from an NPC. */
export class Bounty {
  private _recheck = 0;
  private _summons = 0;
  private _lastSummonAt = 0;

  Reset(): void {
    this.DropSummons();
    this._summons = this._lastSummonAt = 0;
  }

  /** The player does something else, and doesn't run to the summoned monster any more. */
  DropSummons(): void {
    TimerUtil.ClearTimeout(this._recheck);
    this._recheck = 0;
  }

  /** Starts the next step if it is one of these. Returns false if it isn't. */
  StartStep(row: Q_mission_base): boolean {
    const state = Mgr.task.GetTaskState(row.q_mission_id);
    if (state === EnumTaskState.STATE_UNSUBMIT) {
      this._summons = 0;
      return this._GoToPayer(row);
    }
    const isSummoned = row.q_mission_type === NpcSubTaskType.TASK_MONSTER && !!row.q_undeal_mission;
    if (state !== EnumTaskState.STATE_RUNNING || !isSummoned) return false;
    this._Hunt(row);
    return true;
  }

  private _GoToPayer(row: Q_mission_base): boolean {
    const npc = Q_npc.Get(Number(row.q_deal_mission));
    if (!npc) return false;
    const { q_id, q_map: map, q_x: x, q_y: y } = npc;
    const path = row.q_mission_type === NpcSubTaskType.TASK_TALK ? `[[${map},[0,[${x},${y}]]]]` : null;
    Mgr.mainPlayer!.oCtrlAutoPath!.MoveByCrossMap(map, { x, y }, AutoPathParam.CreateSelectNpc(q_id), path);
    return true;
  }

  private _Hunt(row: Q_mission_base): void {
    const target = TaskUtil.GetTaskCondition(row.q_mission_id).conditionId;
    const caller = Q_npc.Get(Number(row.q_undeal_mission));
    if (AttackNearest(target) || !caller) return;
    const { q_map, q_x, q_y } = caller;
    const Summon = AutoPathParam.CreateCallBack(() => this._Summon(row.q_mission_id, target, caller));
    Mgr.mainPlayer!.oCtrlAutoPath!.MoveByCrossMap(q_map, { x: q_x, y: q_y }, Summon, row.q_coordinate ?? '', true);
  }

  private _Summon(task: number, target: number, caller: Q_npc): void {
    if (AttackNearest(target)) return;
    Mgr.mainPlayer?.SetActiveState();
    Mgr.mainPlayer?.oCtrlAutoFight?.ClearLockAutoAttackTarget();
    Mgr.npc.SelectNpcByMid(caller.q_id);
    this.DropSummons();
    this._recheck = TimerUtil.SetTimeout(this, () => this._CheckSummoned(task, target, caller.q_map), summonMs);
  }

  private _CheckSummoned(task: number, target: number, map: number): void {
    this._recheck = 0;
    if (AttackNearest(target) || Mgr.sceneMap.nMapId !== map) return;
    const now = TimerUtil.GetTimer();
    if (this._summons >= maxSummons && now - this._lastSummonAt <= summonAgainAfterMs) return;
    this._lastSummonAt = now;
    this._summons++;
    Mgr.task.waitTaskId = task;
  }
}
