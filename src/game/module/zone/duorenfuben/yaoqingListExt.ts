import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { inviteAgainAfterSeconds } from '#game/module/crossteam/invitationTime';
import { FaceNumberOf, FaceUrl } from '#game/module/friend/faceOf';
import type { PlayerBriefInfo } from '#game/module/player/playerRecords';
import { YaoqingList } from '#game/ui/zone/duorenfuben';

export class YaoqingListExt extends YaoqingList {
  private _brief!: PlayerBriefInfo;
  private _invitableFromMs!: Map<string, number>;

  override Init(): void {
    super.Init();
    this.btnYaoqing.OnClick(() => {
      Mgr.uiMgr.GetPanelByType('DuorenPanelExt')?.lobbyRequests.InvitePlayer(this._brief.playerid);
      this._invitableFromMs.set(this._invitationKey, TimerUtil.GetTimer() + 1000 * inviteAgainAfterSeconds);
      this._ShowInvited();
    });
  }

  /** The key of the invitation. It contains the team, since a new team may invite the same player again. */
  private get _invitationKey(): string {
    return `${Mgr.crossteam.myTeam?.teamId} ${this._brief.playerid}`;
  }

  private _ShowInvited(): void {
    const isInvited = TimerUtil.GetTimer() < (this._invitableFromMs.get(this._invitationKey) ?? 0);
    this.btnYaoqing.gray = isInvited;
    this.btnYaoqing.SetTitleText(isInvited ? '已邀请' : '邀请');
  }

  SetData(brief: PlayerBriefInfo, invitableFromMs: Map<string, number>): void {
    const { playerid, playerName, job, level, fightpower } = brief;
    this._brief = brief;
    this.SetSubject(playerid);
    this._invitableFromMs = invitableFromMs;
    this._ShowInvited();
    this.imgHead.SetImage(FaceUrl(FaceNumberOf(playerid, job)));
    this.labName1.SetText(playerName ?? '');
    this.labLv1.SetText(level);
    this.labZhandouli1.SetText(Number(fightpower));
  }
}
