import { AutoPathParam } from '#game/base/scene/control/autoPathParam';
import { Mgr } from '#game/main/mgr';

/** To what the war is about: a flag or a gate before all others, the last one that came into sight. */
export function WalkToWar(): void {
  const living = Mgr.sceneObj.aMonsterList.filter((monster) => !monster.IsDeadState());
  const target = living.findLast((monster) => monster.IsBoss()) ?? living.at(-1);
  if (!target) return;
  if (!Mgr.team.followState) Mgr.task.StopMainQuest();
  const path = Mgr.mainPlayer?.oCtrlAutoPath;
  path?.MoveByCrossMap(Mgr.sceneMap.nMapId, target.oServPt, AutoPathParam.CreateAutoFight());
}
