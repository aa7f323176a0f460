import { EscapeMarkup } from '#engine/common/markup';
import { Mgr } from '#game/main/mgr';
import { FaceNumberOf, FaceUrl } from '#game/module/friend/faceOf';
import { TeamShenqingList } from '#game/ui/team';
import type { TeamMemberInfo } from './teamMessages';

export class TeamShenqingListExt extends TeamShenqingList {
  private _data!: TeamMemberInfo;

  override Init(): void {
    super.Init();
    this.btnYes.OnClick(() => this._Answer(1));
    this.btnJujve.OnClick(() => this._Answer(0));
  }

  SetData(applicant: TeamMemberInfo): void {
    this._data = applicant;
    const { memberId, memberName, appearanceInfo } = applicant;
    this.SetSubject(memberId);
    this.labName.SetText(EscapeMarkup(memberName));
    this.imgHead.SetImage(FaceUrl(FaceNumberOf(memberId, appearanceInfo.job)));
  }

  /** Removes the applicant from the list before the server answers. */
  private _Answer(select: number): void {
    const { team } = Mgr;
    const { memberId } = this._data;
    if (team.teamInfo) team.SendReqApplyGameSelectMessage(team.teamInfo.teamId, memberId, select);
    team.applyList.Remove(memberId.toString());
    team.ApplyChanged();
  }
}
