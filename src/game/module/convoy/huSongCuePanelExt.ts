import { JXLAYOUT_C } from '#engine/ui/base/layoutComponent';
import { Mgr } from '#game/main/mgr';
import { EscortNpcIds } from '#game/module/npc/escortNpcs';
import { HuSongCuePanel } from '#game/ui/escort';
import { MainButtonLight } from '#game/utils/mainButtonLight';

const maxEscortsPerDay = 3;
/** Titles of the button, by the NPC's place on the route. */
const buttonTitles = ['我要护送', '继续', '继续'];
const lastRouteStep = 2;

/** The dialog of an NPC on the escort's route: start, or continue to the next NPC. */
export class HuSongCuePanelExt extends HuSongCuePanel {
  private _routeStep = 0;

  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_C;
    this.layoutCom.layoutOffy = -25;
  }

  override get backControl() {
    return this.btnNo;
  }

  override Init(): void {
    super.Init();
    this.labNum.FormatHtmlText(maxEscortsPerDay, maxEscortsPerDay);
    this.btnHuSong.OnClick(() => this._ConfirmStep());
    this.btnNo.OnClick(() => Mgr.uiMgr.HidePanel(this));
  }

  override OnShow(): void {
    super.OnShow();
    MainButtonLight.ShowLight(this.btnHuSong);
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnHuSong);
  }

  UpdateInfoByModelId(npcId: number): void {
    const routeStep = EscortNpcIds().indexOf(npcId);
    this._routeStep = routeStep < 0 ? lastRouteStep : routeStep;
    this.btnHuSong.SetTitleText(buttonTitles[this._routeStep]);
    this.Update();
  }

  override Update(): void {
    this.labNum.FormatHtmlText(Mgr.convoy.leftTime ?? maxEscortsPerDay, maxEscortsPerDay);
  }

  private _ConfirmStep(): void {
    // The last escort of the day may already be counted while it is under way.
    if (Mgr.convoy.leftTime === 0 && !Mgr.convoy.isHuSong) Mgr.tips.ShowNotice('今天护送次数已满');
    else if (this._routeStep) Mgr.convoy.SendReqConvoyOpenMidToGameMessage(this._routeStep);
    else Mgr.uiMgr.ShowPanelByType('HuSongPanelExt');
    Mgr.uiMgr.HidePanel(this);
  }
}
