import { JXLAYOUT_RU } from '#engine/ui/base/layoutComponent';
import { PanelLayer } from '#engine/ui/base/panelEnums';
import { Mgr } from '#game/main/mgr';
import { MiniMapPanel } from '#game/ui/activities';

/** Where the player is. */
export class MiniMapPanelExt extends MiniMapPanel {
  override showLayerType: number = PanelLayer.FIX;

  override Init(): void {
    super.Init();
    this.SetSoundName(null);
    this.layoutCom.layoutType = JXLAYOUT_RU;
    this.SetTouchEnabled(false);
    Mgr.map.miniMapPanel = this;
  }

  UpdatePos(_gid: number | string, x: number, y: number): void {
    this.labMap.SetString(Mgr.sceneMap.sMapName);
    this.labPos.SetString(`${x},${y}`);
  }
}
