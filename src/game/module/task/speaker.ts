import { LoadMgr, LoadPriority_Preload } from '#engine/loader/loadMgr';
import { Q_mission_base } from '#game/data/bean/tasks';
import { EnumTaskState } from './taskTypes';
import { TaskUtil } from './taskUtil';

/** The folder with somebody's half-length figure. */
export const SpeakerUrl = (npc: number): string => `res/animation/effect/ui/roleshow/npc/${npc}`;

let keeper = { bDispose: false };

/** Whoever speaks next in the story is seen as soon as he does: his figure is fetched on the way to him. */
export function AwaitSpeaker(taskModelId: number): void {
  const row = Q_mission_base.Get(taskModelId);
  if (!row) return;
  const npc = TaskUtil.GetNpcIdByTask(taskModelId, EnumTaskState.STATE_UNSUBMIT);
  if (!npc) {
    AwaitSpeaker(row.q_next_task);
    return;
  }
  keeper.bDispose = true;
  keeper = { bDispose: false };
  LoadMgr.LoadAnimation(`${SpeakerUrl(npc)}/stand/stand`, keeper, LoadPriority_Preload);
}
