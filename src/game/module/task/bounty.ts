import { TimerUtil } from '#engine/utils/timerUtil';
import { AutoPathParam } from '#game/base/scene/control/autoPathParam';
import { Q_npc } from '#game/data/bean/npcs';
import type { Q_mission_base } from '#game/data/bean/tasks';
import { Mgr } from '#game/main/mgr';
import { EnumTaskState, NpcSubTaskType } from './taskTypes';
import { TaskUtil } from './taskUtil';

/** In ms: until a summoned outlaw should have come, and until he may be summoned again after he didn't. */
const summoning = 2500;
const patience = 120_000;
const mostCalls = 2;

function Attack(modelId: number): boolean {
  const monster = Mgr.sceneObj.GetNearestMonster(null, modelId);
  if (monster) Mgr.mainPlayer?.oCtrlAutoPath?.RunToPt(monster.oServPt, AutoPathParam.CreateAutoFight(), true);
  return Boolean(monster);
}

/** The steps of a bounty that other tasks don't have: an outlaw is summoned, and an npc pays for him. */
export class Bounty {
  private _recheck = 0;
  private _calls = 0;
  private _lastCall = 0;

  Reset(): void {
    TimerUtil.ClearTimeout(this._recheck);
    this._recheck = this._calls = this._lastCall = 0;
  }

  /** Whether the next step is one of these. */
  Follow(row: Q_mission_base): boolean {
    const state = Mgr.task.GetTaskState(row.q_mission_id);
    if (state === EnumTaskState.STATE_UNSUBMIT) {
      this._calls = 0;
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
    const { q_id, q_map, q_x, q_y } = npc;
    const path = row.q_mission_type === NpcSubTaskType.TASK_TALK ? `[[${q_map},[0,[${q_x},${q_y}]]]]` : null;
    Mgr.task.WhenFree(row, () =>
      Mgr.mainPlayer!.oCtrlAutoPath!.MoveByCrossMap(
        q_map,
        { x: q_x, y: q_y },
        AutoPathParam.CreateSelectNpc(q_id),
        path,
      ),
    );
    return true;
  }

  private _Hunt(row: Q_mission_base): void {
    const target = TaskUtil.GetTaskCondition(row.q_mission_id).conditionId;
    const caller = Q_npc.Get(Number(row.q_undeal_mission));
    Mgr.task.WhenFree(row, () => {
      if (Attack(target) || !caller) return;
      const { q_map, q_x, q_y } = caller;
      const Call = AutoPathParam.CreateCallBack(() => this._Call(row.q_mission_id, target, caller));
      Mgr.mainPlayer!.oCtrlAutoPath!.MoveByCrossMap(q_map, { x: q_x, y: q_y }, Call, row.q_coordinate ?? '', true);
    });
  }

  private _Call(task: number, target: number, caller: Q_npc): void {
    if (Attack(target)) return;
    Mgr.mainPlayer?.SetActiveState();
    Mgr.mainPlayer?.oCtrlAutoFight?.ClearLockAutoAttackTarget();
    Mgr.npc.SelectNpcByMid(caller.q_id);
    TimerUtil.ClearTimeout(this._recheck);
    this._recheck = TimerUtil.SetTimeout(this, () => this._CheckCall(task, target, caller.q_map), summoning);
  }

  private _CheckCall(task: number, target: number, map: number): void {
    this._recheck = 0;
    if (Attack(target) || Mgr.sceneMap.nMapId !== map) return;
    const now = TimerUtil.GetTimer();
    if (this._calls >= mostCalls && now - this._lastCall <= patience) return;
    this._lastCall = now;
    this._calls++;
    Mgr.task.waitTaskId = task;
  }
}
