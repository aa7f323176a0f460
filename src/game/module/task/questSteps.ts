import { AutoPathParam } from '#game/base/scene/control/autoPathParam';
import { Q_npc } from '#game/data/bean/npcs';
import type { Q_mission_base } from '#game/data/bean/tasks';
import { Q_zone } from '#game/data/bean/zones';
import { Mgr } from '#game/main/mgr';
import { EnumZoneType } from '#game/module/zone/enumZoneType';
import type { Point } from '#platform/point';
import { Bounty } from './bounty';
import { EnumTaskState, EnumTaskType, NpcSubTaskType } from './taskTypes';
import { TaskUtil } from './taskUtil';

const { TASK_MONSTER, TASK_COLLECT_PROPS, TASK_ZONE, TASK_PASS_ZONE } = NpcSubTaskType;
const { TYPE_JQ, TYPE_JJ, TYPE_JY, TYPE_WD } = EnumZoneType;
/** Dungeons that have a page in the dungeon window. */
const listedDungeons: readonly number[] = [TYPE_JQ, TYPE_JJ, TYPE_JY, TYPE_WD];
/** Steps of the main quest that lead into an inner demon's dungeon, and the dungeon's id. */
export const innerDemonOf: Readonly<Record<number, number>> = { 10030: 10001, 10072: 10002 };
/** The player stops this far from the first monster of a dungeon, and sees it before the fight. */
const cellsFromFirstMonster = 4;
/** `zoneWaitTaskId` for the current step of the main quest. */
export const currentTask = -1;

export const LeadsToDungeon = ({ q_mission_type: type }: Q_mission_base): boolean =>
  type === TASK_ZONE || type === TASK_PASS_ZONE;

/** Starts what a quest asks for next: a walk to an NPC or to monsters, or a dungeon. */
export class QuestSteps {
  /** A quest that starts as soon as the player can walk; 0 for none. */
  waitTaskId = 0;
  /** A quest that starts after the next change of map; 0 for none. */
  zoneWaitTaskId = currentTask;
  protected readonly _bounty = new Bounty();

  protected _StartStep(row: Q_mission_base): void {
    if (this.DoSpecialTask(row)) return;
    const { mapId, pos, conditionId } = TaskUtil.GetTaskCondition(row.q_mission_id);
    const Walk = (end: AutoPathParam, cell: Point | null = pos, isFly = false) => {
      if (!cell) return;
      const path = row.q_coordinate ?? '';
      this.WhenFree(row, () => Mgr.mainPlayer?.oCtrlAutoPath?.MoveByCrossMap(mapId, cell, end, path, isFly));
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

  /** Calls back at once, or starts the quest again as soon as the player can walk. */
  WhenFree({ q_mission_id }: Q_mission_base, Act: () => void): void {
    if (Mgr.mainPlayer?.IsCanDoRun(true)) Act();
    else this.waitTaskId = q_mission_id;
  }

  /** Shows the dungeon in its window, where the player decides. False for the main quest, which enters at once. */
  protected _ShowDungeonPage({ q_mission_mainType }: Q_mission_base, zone: number): boolean {
    const type = Q_zone.Get(zone)?.q_zone_type ?? 0;
    const isShown =
      q_mission_mainType !== EnumTaskType.TYPE_MAIN && listedDungeons.includes(type) && !Mgr.zone.IsInZoneMap();
    if (isShown) Mgr.uiMgr.ShowPanelByType('BattlePanelExt').ChangeView(type, true, zone);
    return isShown;
  }

  /** Enters the dungeon, where the quest starts again; in there, auto-fights the first monster. */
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

  /** True if the quest's next step was a special one, which has been started. */
  DoSpecialTask(row: Q_mission_base): boolean {
    if (row.q_mission_mainType === EnumTaskType.CONQUER && this._bounty.StartStep(row)) return true;
    const zone = innerDemonOf[row.q_mission_id];
    if (zone) this._EnterDungeon(zone, row.q_mission_id);
    return zone !== undefined;
  }
}
