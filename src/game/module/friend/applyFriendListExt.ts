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
    this.btnYes1.OnClick(() => this._AnswerApplication(friendAnswers.agree));
    this.btnNo1.OnClick(() => this._AnswerApplication(friendAnswers.refuse));
  }

  private _AnswerApplication(type: number): void {
    // Hides the row until the list is updated, so that a second tap doesn't answer another player.
    this.visible = false;
    Mgr.friend.SendReqAgreeRefuseApplyFriendMessage(this._brief.playerid, type);
  }

  UpdataInfo(brief: PlayerBriefInfo): void {
    this._brief = brief;
    this.visible = true;
    this.SetSubject(brief.playerid);
    this.imgHead.SetImage(FaceUrl(FaceNumberOf(brief.playerid, brief.job)));
    this.labName1.SetText(brief.playerName ?? '');
    this.labLevel1.SetText(`${brief.level}级`);
  }
}
