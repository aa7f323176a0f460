import { EscapeMarkup } from '#engine/common/markup';
import { Mgr } from '#game/main/mgr';
import { FaceNumberOf, FaceUrl } from '#game/module/friend/faceOf';
import { TeamYaoQingList } from '#game/ui/team';
import type { Guest } from './teamYaoqingPanelExt';

export class TeamYaoQingListExt extends TeamYaoQingList {
  private _guest!: Guest;

  override Init(): void {
    super.Init();
    this.btnInivite.OnClick(() => Mgr.team.SendReqInviteTeamMessage(this._guest.id));
  }

  SetData(guest: Guest): void {
    const { id, name, job } = guest;
    this._guest = guest;
    this.SetSubject(id);
    this.labName.SetText(EscapeMarkup(name));
    this.imgHead.visible = !!job;
    if (job) this.imgHead.SetImage(FaceUrl(FaceNumberOf(id, job)));
  }
}
