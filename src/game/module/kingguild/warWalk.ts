import { AutoPathParam } from '#game/base/scene/control/autoPathParam';
import { Mgr } from '#game/main/mgr';

/** Sends the player to fight for a flag or a gate in sight, or else the monster that came into sight last. */
export function WalkToWar(): void {
  const livingMonsters = Mgr.sceneObj.aMonsterList.filter((monster) => !monster.IsDeadState());
  const target = livingMonsters.findLast((monster) => monster.IsBoss()) ?? livingMonsters.at(-1);
  if (!target) return;
  const path = Mgr.mainPlayer?.oCtrlAutoPath;
  path?.MoveByCrossMap(Mgr.sceneMap.nMapId, target.oServPt, AutoPathParam.CreateAutoFight());
}
