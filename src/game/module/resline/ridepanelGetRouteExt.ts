import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { Q_item } from '#game/data/bean/items';
import { Mgr } from '#game/main/mgr';
import { RidepanelGetRoute } from '#game/ui/growth';

const windows = ['PlayerPanelExt', 'ShuTongPanelExt'];
/** What the rows stand for, from above: hunting, the dungeons of advancement and of the story, the shop. */
const rows = [8, 4, 3, 1];

/** Where more of what a line eats can be had. */
export class RidepanelGetRouteExt extends RidepanelGetRoute {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;

  override Init(): void {
    super.Init();
    this.btnOk.OnClick(() => Mgr.uiMgr.HidePanel(this));
  }

  /** Not every line's food is everywhere. */
  SetItem(material: number): void {
    const ways = Mgr.tips.ways.IdsOf(Q_item.Get(material));
    const panels = [this.panWay1, this.panWay2, this.panWay3, this.panWay4];
    const step = panels[0].initY - panels[1].initY;
    let y = panels[0].initY;
    for (const [i, button] of [this.btnWay1, this.btnWay2, this.btnWay3, this.btnWay4].entries()) {
      panels[i].visible = ways.includes(rows[i]);
      if (!panels[i].visible) continue;
      panels[i].y = y;
      y -= step;
      button.OnClick(() => this._Go(rows[i], material));
    }
  }

  private _Go(way: number, material: number): void {
    if (Mgr.tips.ways.Take(way, material))
      for (const name of windows) if (Mgr.uiMgr.IsPanelShowByName(name)) Mgr.uiMgr.HidePanelByType(name);
    Mgr.uiMgr.HidePanel(this);
  }
}
