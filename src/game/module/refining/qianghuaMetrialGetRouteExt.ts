import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { Q_item } from '#game/data/bean/items';
import { Mgr } from '#game/main/mgr';
import { QianghuaMetrialGetRoute } from '#game/ui/duanzao';

/** Where to get what the forge lacks, and the way there. */
export class QianghuaMetrialGetRouteExt extends QianghuaMetrialGetRoute {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;

  override Init(): void {
    super.Init();
    this.btnOk.OnClick(() => Mgr.uiMgr.HidePanel(this));
  }

  /** The first four of its ways. */
  SetItemById(itemModelId: number): void {
    const model = Q_item.Get(itemModelId);
    const ways = Mgr.tips.ways.IdsOf(model);
    this.labCue.SetText(model?.q_output ?? '');
    for (const [i, button] of [this.btnWay1, this.btnWay2, this.btnWay3, this.btnWay4].entries()) {
      const way = ways[i];
      button.visible = way !== undefined;
      if (way === undefined) continue;
      button.SetTitleText(Mgr.tips.ways.NameOf(way));
      button.OnClick(() => this._Go(way, itemModelId));
    }
  }

  private _Go(way: number, model: number): void {
    if (Mgr.tips.ways.Take(way, model)) Mgr.uiMgr.HidePanelByType('DuanzaoPanelExt');
    Mgr.uiMgr.HidePanel(this);
  }
}
