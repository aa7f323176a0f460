import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_zone } from '#game/data/bean/zones';
import { Mgr } from '#game/main/mgr';
import type { Invitation } from '#game/module/crossteam/crossteamModMgr';
import { YaoqingCue } from '#game/ui/zone/duorenfuben';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { EnumZoneType } from '../enumZoneType';

interface OpenInvitation extends Invitation {
  expiresAtMs: number;
}

/** An invitation to a team dungeon. Further ones wait until it is answered or has expired. */
export class YaoqingCueExt extends YaoqingCue {
  override opensByItself = true;
  private _data: OpenInvitation | null = null;
  private _waitingInvitations: OpenInvitation[] = [];
  private _timerId = 0;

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
    this._timerId = TimerUtil.TimeUpdate(this._CloseIfExpired, this, 1);
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnYes);
    TimerUtil.ClearTimeUpdate(this._timerId);
    this._data = null;
    this.ShowNextInvitation();
  }

  private _CloseIfExpired(): void {
    if (this._data && TimerUtil.GetTimer() >= this._data.expiresAtMs) Mgr.uiMgr.HidePanel(this);
  }

  ShowNextInvitation(): void {
    const next = this._waitingInvitations.shift();
    if (next && Mgr.mainPlayer) TimerUtil.NextFrame(() => Mgr.crossteam.ShowInvitation(next, next.expiresAtMs));
  }

  /** Closes all invitations, since the player has gone into a dungeon with another team. */
  WithdrawInvitations(): void {
    this._waitingInvitations = [];
    Mgr.uiMgr.HidePanel(this);
  }

  /** Shows an invitation. If one from another player is open, it waits. */
  SetInformation({ name, zoneModel, teamId }: Invitation, expiresAtMs: number): void {
    const invitation = { name, zoneModel, teamId, expiresAtMs };
    if (this._data && this._data.name !== invitation.name) {
      this._waitingInvitations = [
        ...this._waitingInvitations.filter(({ name }) => name !== invitation.name),
        invitation,
      ];
      return;
    }
    this._data = invitation;
    this.labName.SetText(invitation.name ?? '');
    this.labCue.SetText(`邀请您挑战${Q_zone.Get(invitation.zoneModel)?.q_name}副本，是否同意？`);
  }

  /** Closes the invitation for now. It is shown again later. */
  PostponeInvitation(): void {
    if (this._data) this._waitingInvitations.unshift(this._data);
    Mgr.uiMgr.HidePanel(this);
  }

  private _AcceptInvitation(): void {
    const data = this._data;
    this._waitingInvitations = [];
    Mgr.uiMgr.HidePanel(this);
    if (!data) return;
    const kind = Q_zone.Get(data.zoneModel)?.q_zone_type ?? 0;
    Mgr.crossteam.AgreementInterface(data, true, kind);
    if (kind === EnumZoneType.TYPE_LFDR) Mgr.zoneteam.RequestZoneListData();
    else Mgr.crossteam.RequestZoneListData();
  }
}
