import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { Q_item } from '#game/data/bean/items';
import { Mgr } from '#game/main/mgr';
import { QianghuaMetrialGetRoute } from '#game/ui/duanzao';

/** Sources of a material that names none: tower, story dungeons, world bosses, shop. */
const usualSources = [6, 3, 2, 1];
/** Sources that have another name in this window. */
const ownSourceNames: Readonly<Record<number, string>> = { 1: '商城购买', 2: '世界BOSS' };

/** Window with the sources of a material that is missing in the forge. Each button leads to one of them. */
export class QianghuaMetrialGetRouteExt extends QianghuaMetrialGetRoute {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;

  override Init(): void {
    super.Init();
    this.btnOk.OnClick(() => Mgr.uiMgr.HidePanel(this));
  }

  /** Shows the first four sources of an item. */
  SetItemById(itemModelId: number): void {
    const model = Q_item.Get(itemModelId);
    const ownSources = Mgr.tips.itemSources.IdsOf(model);
    const sources = ownSources.length ? ownSources : usualSources;
    this.labCue.SetText(model?.q_output ?? '');
    for (const [i, button] of [this.btnWay1, this.btnWay2, this.btnWay3, this.btnWay4].entries()) {
      const source = sources[i];
      button.visible = source !== undefined;
      if (source === undefined) continue;
      button.SetTitleText(ownSourceNames[source] ?? Mgr.tips.itemSources.NameOf(source));
      button.OnClick(() => this._OpenSource(source, itemModelId));
    }
  }

  private _OpenSource(source: number, model: number): void {
    if (Mgr.tips.itemSources.Open(source, model)) Mgr.uiMgr.HidePanelByType('DuanzaoPanelExt');
    Mgr.uiMgr.HidePanel(this);
  }
}
