import { JXLAYOUT_C } from '#engine/ui/base/layoutComponent';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { Mgr } from '#game/main/mgr';
import { QianghuaMetrialGetRoute } from '#game/ui/duanzao';
import { BtnGroupUtil } from '#game/ways/btnGroupUtil';
import { functionIds as ids } from '#game/ways/functionIds';

/** Where to get the stones that strengthening takes, and the way there. */
export class QianghuaMetrialGetRouteExt extends QianghuaMetrialGetRoute {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;

  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_C;
  }

  override Init(): void {
    super.Init();
    this.btnOk.OnClick(() => Mgr.uiMgr.HidePanel(this));
    for (const [button, main, sub] of [
      [this.btnWay1, ids.M_FB, ids.FB_WENDING],
      [this.btnWay2, ids.M_FB, ids.FB_JUQING],
      [this.btnWay3, ids.M_BOSS, ids.BOSS_BENFU],
      [this.btnWay4, ids.M_SHOP, ids.SHOP_GOLD],
    ] as const)
      button.OnClick(() => this._Go(main, sub));
  }

  private _Go(main: number, sub: number): void {
    if (!BtnGroupUtil.unOpenAseert(main, sub)) return;
    for (const name of ['QianghuaMetrialGetRouteExt', 'DuanzaoPanelExt']) Mgr.uiMgr.HidePanelByType(name);
    BtnGroupUtil.OpenPanel(main, sub);
  }
}
