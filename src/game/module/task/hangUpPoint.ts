import { AutoPathParam } from '#game/base/scene/control/autoPathParam';
import { Q_target } from '#game/data/bean/npcs';
import { Mgr } from '#game/main/mgr';
import { ParseUtil } from '#game/utils/parseUtil';

/** Takes the player to monsters of the player's level, and starts auto-fight there. */
export function GoToHangUpPoint(): void {
  const row = Q_target.Get(Mgr.player.mainPlayer.attributeData.level) ?? Q_target.GetList().at(-1);
  const [place] = ParseUtil.ReadList<[x: number, y: number]>(row?.q_target);
  if (!row || !place) return;
  Mgr.uiMgr.HideWindows();
  Mgr.map.GoTo(row.q_mapid, { x: place[0], y: place[1] }, AutoPathParam.CreateAutoFight(), true);
}
