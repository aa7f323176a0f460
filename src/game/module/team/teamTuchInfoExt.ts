import type { Long } from '#engine/net/long';
import type { MUIButton } from '#engine/ui/base/button';
import { Mgr } from '#game/main/mgr';
import { MakePopup } from '#game/module/friend/popUp';
import { TeamTuchInfo } from '#game/ui/team';
import type { Point } from '#platform/point';
import type { TeamHeadpanelExt } from './teamHeadpanelExt';

/** Height of the menu, by the number of buttons. */
const menuHeightsPx = [0, 0, 134, 195, 254, 314];

/** Menu of a team member's card. */
export class TeamTuchInfoExt extends TeamTuchInfo {
  private _playerId: Long | null = null;
  private _isLeader = false;
  /** Places of the buttons, beginning with the lowest. */
  private _slots: readonly Point[] = [];

  override Init(): void {
    super.Init();
    MakePopup(this);
    this._slots = [this.btnJiesan, this.btnWeiren, this.btnQingli, this.btnShenqing, this.btnOut].map(({ x, y }) => ({
      x,
      y,
    }));
    const { team, friend } = Mgr;
    this._When(this.btnGensui, () => (team.followState ? team.ClearFollowListen() : team.StartFollow()));
    this._When(this.btnAddFriend, (id) => friend.SendReqApplyFriendMessage(id));
    this._When(this.btnQingli, (id) => team.SendReqKickTeamMessage(id));
    this._When(this.btnOut, () => team.SendReqLeaveTeamMessage());
    this._When(this.btnWeiren, (id) => team.teamInfo && team.SendReqAppointGameMessage(team.teamInfo.teamId, id));
    this._When(this.btnJiesan, () => team.SendReqDismissTeamToGameMessage());
  }

  private _When(button: MUIButton, Act: (id: Long) => void): void {
    button.OnClick(() => {
      Mgr.uiMgr.HidePanel(this);
      Act(this._playerId!);
    });
  }

  /** Closes when the member leaves, or the captain changes. */
  override Update(): void {
    if (!Mgr.team.IsTeamMember(this._playerId) || Mgr.team.isLeader !== this._isLeader) Mgr.uiMgr.HidePanel(this);
  }

  /** Opens at the right of the card. The point is the menu's upper left corner. */
  ShowPanelByPos(pos: Point, card: TeamHeadpanelExt, isLeader: boolean): void {
    this._playerId = card.playerId;
    this._isLeader = isLeader;
    const { btnGensui, btnAddFriend, btnShenqing, btnQingli, btnOut, btnWeiren, btnJiesan } = this;
    const stranger = Mgr.friend.IsFriend(card.playerId!) ? [] : [btnAddFriend];
    const shown = isLeader ? [btnJiesan, btnOut, btnWeiren, btnQingli, ...stranger] : [btnOut, ...stranger, btnGensui];
    for (const button of [btnGensui, btnAddFriend, btnShenqing, btnQingli, btnOut, btnWeiren, btnJiesan])
      button.visible = shown.includes(button);
    for (const [i, button] of shown.entries()) button.setPosition(this._slots[i].x, this._slots[i].y);
    btnGensui.SetTitleText(Mgr.team.followState ? '取消跟随' : '跟随队长');
    const height = menuHeightsPx[shown.length];
    this.SetContentSize(this.initWidth, height);
    this.MoveTo(this.ClampToLayer({ x: pos.x + card.width + 10, y: pos.y - height + 30 }));
  }
}
