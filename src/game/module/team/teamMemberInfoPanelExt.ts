import { EscapeMarkup } from '#engine/common/markup';
import type { Long } from '#engine/net/long';
import type { MUIButton } from '#engine/ui/base/button';
import { MUIPanelModelType, PanelLayer } from '#engine/ui/base/panelEnums';
import { Mgr } from '#game/main/mgr';
import { EnumChatChannelType } from '#game/module/chat/chatChannel';
import { FaceNumberOf, FaceUrl } from '#game/module/friend/faceOf';
import { EnumBriefType, EnumDetails } from '#game/module/player/playerBriefs';
import type { PlayerBriefInfo } from '#game/module/player/playerRecords';
import { TeamMemberInfoPanel } from '#game/ui/team';
import type { Point } from '#platform/point';

/** A team member's details, and what the player can do with them. */
export class TeamMemberInfoPanelExt extends TeamMemberInfoPanel {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override isClosePanel = true;
  private _memberId: Long | null = null;
  private _briefInfo: PlayerBriefInfo | null = null;
  private _btnPt: readonly Point[] = [];

  override Init(): void {
    super.Init();
    this._btnPt = this._buttons.map(({ x, y }) => ({ x, y }));
    const Hide = () => Mgr.uiMgr.HidePanel(this);
    this.btnClose.OnClick(Hide);
    this.btnXiaoxi.OnClick(() => {
      Hide();
      Mgr.uiMgr.HidePanelByType('TeamPanelExt');
      Mgr.chat.OpenChannel(EnumChatChannelType.TEAM);
    });
    this._When(this.btnGroup, ({ playerid }) => Mgr.guild.SendReqGuildInviteAddMessage(playerid));
    this._When(this.btnFriend, ({ playerid }) => Mgr.friend.SendReqApplyFriendMessage(playerid));
    this._When(this.btnXinxi, (brief) =>
      Mgr.uiMgr.ShowPanelByType('OtherRolePanelExt', PanelLayer.POP).SetData(brief, EnumDetails.OPEN_MODE_NORMAL),
    );
    this._When(this.btnDrop, ({ playerid }) => {
      Mgr.team.SendReqKickTeamMessage(playerid);
      Hide();
    });
  }

  private get _buttons(): readonly MUIButton[] {
    return [this.btnXiaoxi, this.btnGroup, this.btnFriend, this.btnXinxi, this.btnDrop];
  }

  private _When(button: MUIButton, Act: (brief: PlayerBriefInfo) => void): void {
    button.OnClick(() => this._briefInfo && Act(this._briefInfo));
  }

  /** The actions appear with the server's record. */
  SetData(memberId: Long): void {
    this._memberId = memberId;
    this._briefInfo = null;
    for (const part of [this.labName, this.labLevel1, this.labFight1, this.labTeamNum1]) part.SetText('');
    for (const part of [...this._buttons, this.imgHead]) part.visible = false;
    this._Ask(memberId);
  }

  private _Ask(memberId: Long): void {
    Mgr.player.SendReqPlayerBriefMessage([memberId], EnumBriefType.TEAM_MAP_INVISITE);
  }

  /** Called when the team has changed, or the member has a new guild or level. */
  override Update(): void {
    if (!Mgr.team.IsTeamMember(this._memberId)) Mgr.uiMgr.HidePanel(this);
    else if (this._briefInfo) {
      this.SetPlayerBriefMsg(this._briefInfo);
      this._Ask(this._briefInfo.playerid);
    }
  }

  /** Sets the record that other windows have requested, too. */
  SetPlayerBriefMsg(brief: PlayerBriefInfo): void {
    if (!brief.playerid.Equal(this._memberId)) return;
    this._briefInfo = brief;
    this.labName.SetText(EscapeMarkup(brief.playerName));
    this.labLevel1.SetText(brief.level);
    this.labFight1.SetText(brief.fightpower);
    this.labTeamNum1.SetText(`${Mgr.team.teamInfo?.memberinfo.length ?? 0}/${Mgr.team.teamTopPlayerNum}`);
    this.imgHead.visible = true;
    this.imgHead.SetImage(FaceUrl(FaceNumberOf(brief.playerid, brief.job)));
    this.RepBtnPos();
  }

  RepBtnPos(): void {
    const brief = this._briefInfo!;
    const mayInvite = !brief.guildName && Mgr.guild.isInGuild && Mgr.guild.MayAcceptApplications();
    const shown = [
      this.btnXiaoxi,
      ...(mayInvite ? [this.btnGroup] : []),
      ...(Mgr.friend.IsFriend(brief.playerid) ? [] : [this.btnFriend]),
      this.btnXinxi,
      this.btnDrop,
    ];
    for (const button of this._buttons) button.visible = shown.includes(button);
    for (const [i, button] of shown.entries()) button.setPosition(this._btnPt[i].x, this._btnPt[i].y);
  }
}
