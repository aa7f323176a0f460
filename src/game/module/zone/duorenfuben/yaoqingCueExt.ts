import { EscapeMarkup } from '#engine/common/markup';
import { Q_zone } from '#game/data/bean/zones';
import { Mgr } from '#game/main/mgr';
import type { Invitation } from '#game/module/crossteam/crossteamModMgr';
import { YaoqingCue } from '#game/ui/zone/duorenfuben';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { EnumZoneType } from '../enumZoneType';

/** An invitation to a team dungeon. */
export class YaoqingCueExt extends YaoqingCue {
  override opensByItself = true;
  private _data!: Invitation;

  override get backControl() {
    return this.btnColse;
  }

  override Init(): void {
    super.Init();
    this.btnYes.OnClick(() => this._AcceptInvitation());
    for (const button of [this.btnNo, this.btnColse]) button.OnClick(() => Mgr.uiMgr.HidePanel(this));
  }

  override OnShow(): void {
    super.OnShow();
    MainButtonLight.ShowLight(this.btnYes);
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnYes);
  }

  SetInformation(invitation: Invitation): void {
    this._data = invitation;
    this.labName.SetText(EscapeMarkup(invitation.name));
    this.labCue.SetText(`邀请您挑战${Q_zone.Get(invitation.zoneModel)?.q_name ?? ''}副本，是否同意？`);
  }

  private _AcceptInvitation(): void {
    // Those of other teams, too.
    Mgr.tips.cues.Withdraw('invitation');
    const kind = Q_zone.Get(this._data.zoneModel)?.q_zone_type ?? 0;
    Mgr.crossteam.AgreementInterface(this._data, true, kind);
    if (kind === EnumZoneType.TYPE_LFDR) Mgr.zoneteam.RequestZoneListData();
    else Mgr.crossteam.RequestZoneListData();
  }
}
