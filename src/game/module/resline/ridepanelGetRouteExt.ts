import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { Q_item } from '#game/data/bean/items';
import { Mgr } from '#game/main/mgr';
import { RidepanelGetRoute } from '#game/ui/growth';

const growthLineWindows = ['PlayerPanelExt', 'ShuTongPanelExt'];
/** Item sources of the rows, from top to bottom: hunting, advancement dungeons, story dungeons, shop. */
const sourceIdByRow = [8, 4, 3, 1];

/** Window with the sources of the material of a growth line. */
export class RidepanelGetRouteExt extends RidepanelGetRoute {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;

  override Init(): void {
    super.Init();
    this.btnOk.OnClick(() => Mgr.uiMgr.HidePanel(this));
  }

  /** Shows only the rows that are sources of this material. */
  SetItem(material: number): void {
    const sources = Mgr.tips.itemSources.IdsOf(Q_item.Get(material));
    const panels = [this.panWay1, this.panWay2, this.panWay3, this.panWay4];
    const rowPitchPx = panels[0].initY - panels[1].initY;
    let y = panels[0].initY;
    for (const [i, button] of [this.btnWay1, this.btnWay2, this.btnWay3, this.btnWay4].entries()) {
      panels[i].visible = sources.includes(sourceIdByRow[i]);
      if (!panels[i].visible) continue;
      panels[i].y = y;
      y -= rowPitchPx;
      button.OnClick(() => this._OpenSource(sourceIdByRow[i], material));
    }
  }

  private _OpenSource(source: number, material: number): void {
    if (Mgr.tips.itemSources.Open(source, material))
      for (const name of growthLineWindows) if (Mgr.uiMgr.IsPanelShowByName(name)) Mgr.uiMgr.HidePanelByType(name);
    Mgr.uiMgr.HidePanel(this);
  }
}
