import { LoadMgr, LoadPriority_Preload } from '#engine/loader/loadMgr';
import { Q_mission_base } from '#game/data/bean/tasks';
import { Extra } from '#game/data/extras';
import { EnumTaskState } from './taskTypes';
import { TaskUtil } from './taskUtil';

/** The folder with an NPC's half-length figure. */
export const NpcFigureUrl = (npc: number): string => `res/animation/effect/ui/roleshow/npc/${npc}`;

let loadOwner = { bDispose: false };

/** Loads the figure of the quest's NPC while the player is on the way. Without one, that of the next quest. */
export function PreloadNpcFigure(taskModelId: number): void {
  const next = Q_mission_base.Get(taskModelId)?.q_next_task ?? 0;
  const NpcOf = (quest: number) => TaskUtil.GetNpcIdByTask(quest, EnumTaskState.STATE_UNSUBMIT);
  const npc = NpcOf(taskModelId) || NpcOf(next);
  if (!npc || !Extra('npcPaintings')) return;
  loadOwner.bDispose = true;
  loadOwner = { bDispose: false };
  LoadMgr.LoadAnimation(`${NpcFigureUrl(npc)}/stand/stand`, loadOwner, LoadPriority_Preload);
}
