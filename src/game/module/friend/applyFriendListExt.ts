import { EscapeMarkup } from '#engine/common/markup';
import { Mgr } from '#game/main/mgr';
import type { PlayerBriefInfo } from '#game/module/player/playerRecords';
import { ApplyFriendList } from '#game/ui/friend';
import { FaceNumberOf, FaceUrl } from './faceOf';
import { friendAnswers } from './relations';

/** A player who has applied for friendship. */
export class ApplyFriendListExt extends ApplyFriendList {
  private _brief!: PlayerBriefInfo;

  override Init(): void {
    super.Init();
    const Answer = (type: number) => Mgr.friend.SendReqAgreeRefuseApplyFriendMessage(this._brief.playerid, type);
    this.btnYes1.OnClick(() => Answer(friendAnswers.agree));
    this.btnNo1.OnClick(() => Answer(friendAnswers.refuse));
  }

  UpdataInfo(brief: PlayerBriefInfo): void {
    this._brief = brief;
    this.SetSubject(brief.playerid);
    this.imgHead.SetImage(FaceUrl(FaceNumberOf(brief.playerid, brief.job)));
    this.labName1.SetText(EscapeMarkup(brief.playerName));
    this.labLevel1.SetText(`${brief.level}级`);
  }
}
