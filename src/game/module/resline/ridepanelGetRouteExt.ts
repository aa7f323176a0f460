import { PanelClassDic } from '#engine/ui/base/panelClassDic';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { Mgr } from '#game/main/mgr';
import { RidepanelGetRoute } from '#game/ui/growth';

const [advanceDungeons, lessons] = [2, 3];
const pitch = 96;
const windows = ['PlayerPanelExt', 'ShuTongPanelExt'];

/** Where more of what a line eats can be had: the ways that there are by now. */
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
    const hasHall = Boolean(PanelClassDic.BattlePanelExt);
    const isThere = [true, hasHall, hasHall, Boolean(PanelClassDic.ShopMainExt)];
    const top = this.panWay1.y;
    let place = 0;
    for (const [i, row] of [this.panWay1, this.panWay2, this.panWay3, this.panWay4].entries()) {
      row.visible = isThere[i];
      if (row.visible) row.y = top - pitch * place++;
    }
    // Where there is only one way, there is room for words.
    this.labMore.visible = place < 2;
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
