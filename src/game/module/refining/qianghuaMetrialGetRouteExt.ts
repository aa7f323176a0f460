import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { Mgr } from '#game/main/mgr';
import { QianghuaMetrialGetRoute } from '#game/ui/duanzao';
import { BtnGroupUtil } from '#game/ways/btnGroupUtil';
import { functionIds as ids } from '#game/ways/functionIds';

const ways = [
  [ids.M_FB, ids.FB_WENDING],
  [ids.M_FB, ids.FB_JUQING],
  [ids.M_BOSS, ids.BOSS_BENFU],
  [ids.M_SHOP, ids.SHOP_GOLD],
] as const;

/** Where to get the stones that strengthening takes, and the way there. */
export class QianghuaMetrialGetRouteExt extends QianghuaMetrialGetRoute {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;

  override Init(): void {
    super.Init();
    this.btnOk.OnClick(() => Mgr.uiMgr.HidePanel(this));
    const buttons = [this.btnWay1, this.btnWay2, this.btnWay3, this.btnWay4];
    for (const [i, [main, sub]] of ways.entries()) {
      buttons[i].OnClick(() => this._Go(main, sub));
    }
  }

  private _Go(main: number, sub: number): void {
    if (!BtnGroupUtil.unOpenAseert(main, sub)) return;
    for (const name of ['QianghuaMetrialGetRouteExt', 'DuanzaoPanelExt']) Mgr.uiMgr.HidePanelByType(name);
    BtnGroupUtil.OpenPanel(main, sub);
  }
}
