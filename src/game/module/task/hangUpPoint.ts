import { AutoPathParam } from '#game/base/scene/control/autoPathParam';
import { Q_target } from '#game/data/bean/npcs';
import { Mgr } from '#game/main/mgr';

/** Takes the player to monsters of the player's level, and starts auto-fight there. */
export function GoToHangUpPoint(): void {
  const row = Q_target.Get(Mgr.player.mainPlayer.attributeData.level) ?? Q_target.GetList().at(-1);
  const [[x, y]] = JSON.parse(row?.q_target ?? '[[]]') as number[][];
  if (!row) return;
  Mgr.uiMgr.HideWindows();
  Mgr.map.GoTo(row.q_mapid, { x, y }, AutoPathParam.CreateAutoFight(), true);
}
