import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { Mgr } from '#game/main/mgr';
import { RidepanelGetRoute } from '#game/ui/growth';

const [advanceDungeons, lessons] = [2, 3];
const windows = ['PlayerPanelExt', 'ShuTongPanelExt'];

/** Where more of what a line eats can be had. */
export class RidepanelGetRouteExt extends RidepanelGetRoute {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;

  override Init(): void {
    super.Init();
    this.btnOk.OnClick(() => Mgr.uiMgr.HidePanel(this));
    this.btnWay1.OnClick(() => {
      this._Leave();
      Mgr.player.StartOrStopAutoFight();
    });
    this.btnWay2.OnClick(() => this._OpenHall(advanceDungeons));
    this.btnWay3.OnClick(() => this._OpenHall(lessons));
    this.btnWay4.OnClick(() => Mgr.uiMgr.ShowPanelByType('ShopMainExt'));
  }

  private _OpenHall(page: number): void {
    Mgr.uiMgr.ShowPanelByType('BattlePanelExt').ChangeView(page);
    this._Leave();
  }

  private _Leave(): void {
    Mgr.uiMgr.HidePanel(this);
    for (const name of windows) if (Mgr.uiMgr.IsPanelShowByName(name)) Mgr.uiMgr.HidePanelByType(name);
  }
}
