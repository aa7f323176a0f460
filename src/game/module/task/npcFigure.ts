import { LoadMgr, LoadPriority_Preload } from '#engine/loader/loadMgr';
import { Q_mission_base } from '#game/data/bean/tasks';
import { EnumTaskState } from './taskTypes';
import { TaskUtil } from './taskUtil';

/** The folder with an NPC's half-length figure. */
export const NpcFigureUrl = (npc: number): string => `res/animation/effect/ui/roleshow/npc/${npc}`;

let loadOwner = { bDispose: false };

/** Loads the figure of the next NPC of the quest while the player is on the way. */
export function PreloadNpcFigure(taskModelId: number): void {
  const row = Q_mission_base.Get(taskModelId);
  if (!row) return;
  const npc = TaskUtil.GetNpcIdByTask(taskModelId, EnumTaskState.STATE_UNSUBMIT);
  if (!npc) {
    PreloadNpcFigure(row.q_next_task);
    return;
  }
  loadOwner.bDispose = true;
  loadOwner = { bDispose: false };
  LoadMgr.LoadAnimation(`${NpcFigureUrl(npc)}/stand/stand`, loadOwner, LoadPriority_Preload);
}
