import { EscapeMarkup } from '#engine/common/markup';
import type { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import { LooksOf } from '#game/module/player/heroModel';
import { FigureStand } from '#game/module/player/heroStand';
import { EnumBriefType, RequestBriefs } from '#game/module/player/playerBriefs';
import type { PlayerBriefInfo } from '#game/module/player/playerRecords';
import { EnumZoneType } from '#game/module/zone/enumZoneType';
import { GuildInfoPanel } from '#game/ui/guild';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { RotateForever } from '#game/utils/parts';
import { GuildEnum } from './guildEnum';
import { MaxMembers } from './guildRights';

/** A longer notice is written in a smaller font. */
const maxLargeNoticeLength = 48;
const largeFontPx = 25;
const smallFontPx = 20;
/** The blanks move it to the middle of the notice's place. */
const noNoticeText = '            暂无公告!';

/** Guild page (帮派信息): the guild's leader, its notice and the daily reward. */
export class GuildInfoPanelExt extends GuildInfoPanel {
  private _leaderFigure!: FigureStand;
  /** The guild leader whose appearance has been requested: there may be another one by now. */
  private _leaderId: Long | null = null;

  override Init(): void {
    super.Init();
    this._leaderFigure = new FigureStand(this.imgModel);
    for (const part of [this.editNotice, this.labChange, this.imgGeted]) part.visible = false;
    const getWindow = () => Mgr.uiMgr.GetPanelByType('GuildPanelExt')!;
    this.btnSkill.OnClick(() => getWindow().ChangePanel(GuildEnum.PANEL_SKILL));
    this.btnBoss.OnClick(() => getWindow().ChangePanel(GuildEnum.PANEL_BOSS));
    for (const part of [this.btnChange, this.labChange])
      part.OnClick(() => Mgr.uiMgr.ShowPanelByType('GuildNoticePanelExt'));
    this.btnDaily.OnClick(() => {
      if (Mgr.guild.isGeted) Mgr.tips.ShowNotice('已经领取');
      else Mgr.guild.SendReqWelfareRewardStateMessage();
    });
    this.btnQuit.OnClick(() => this._EnterOrLeaveMap());
    RotateForever(this.imgLight);
  }

  override OnShow(): void {
    super.OnShow();
    Mgr.guild.SendReqUpdateGuildInfoMessage();
    Mgr.guild.SendReqWelfareStateMessage();
    this._leaderId = null;
    this.Update();
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnQuit);
  }

  override Update(): void {
    const { ownGuild, isGeted } = Mgr.guild;
    if (!ownGuild) return;
    if (!ownGuild.bangZhuid.Equal(this._leaderId)) {
      this._leaderId = ownGuild.bangZhuid;
      RequestBriefs([ownGuild.bangZhuid], EnumBriefType.TEAM_MAP_INVISITE, true);
    }
    this.labGuildName1.SetText(EscapeMarkup(ownGuild.guildName));
    this.labGuildLevel1.SetText(ownGuild.level);
    this.labGuildMembers1.SetText(`${ownGuild.memberNum}/${MaxMembers(ownGuild.level)}`);
    this.labBangZhu1.SetText(EscapeMarkup(ownGuild.bangZhuName));
    this.labName.SetText(EscapeMarkup(ownGuild.bangZhuName));
    const notice = EscapeMarkup(ownGuild.guildAnnouncement) || noNoticeText;
    this.labNotice.SetFontSize(notice.length > maxLargeNoticeLength ? smallFontPx : largeFontPx);
    this.labNotice.SetText(notice);
    this.labChange.visible = Mgr.guild.IsGuilder();
    this.imgGeted.visible = !!isGeted;
    this.imgCue.visible = this.imgLight.visible = !isGeted;
    this.btnQuit.SetTitleText(this._isOnGuildMap ? '退出领地' : '进入领地');
    MainButtonLight.SetMainStyle(this.btnQuit, Mgr.guild.IsGuildEventOn());
  }

  private get _isOnGuildMap(): boolean {
    return Mgr.sceneMap.ZoneType === EnumZoneType.TYPE_GUILDBOSS;
  }

  private _EnterOrLeaveMap(): void {
    if (!Mgr.guild.IsGuildEventOn()) Mgr.tips.ShowNotice('帮派活动尚未开启');
    else if (this._isOnGuildMap) {
      Mgr.zone.SendReqZoneOutToGameMessage();
      Mgr.uiMgr.HidePanelByType('GuildPanelExt');
    } else Mgr.guild.SendReqGuildEnterForbiddenMessage();
  }

  SetPlayerBriefMsg(brief: PlayerBriefInfo): void {
    if (brief.playerid.Equal(Mgr.guild.ownGuild?.bangZhuid)) this._leaderFigure.Show(LooksOf(brief));
  }
}
