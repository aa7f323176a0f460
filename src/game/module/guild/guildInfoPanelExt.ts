import type { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import { CleanText } from '#game/module/chat/chatChannel';
import { LooksOf } from '#game/module/player/heroModel';
import { HeroStand } from '#game/module/player/heroStand';
import { AskBriefs, EnumBriefType } from '#game/module/player/playerBriefs';
import type { PlayerBriefInfo } from '#game/module/player/playerRecords';
import { EnumZoneType } from '#game/module/zone/enumZoneType';
import { GuildInfoPanel } from '#game/ui/guild';
import { Turn } from '#game/utils/parts';
import { Warmth } from '#game/utils/warmth';
import { GuildEnum } from './guildEnum';
import { MostMembers } from './guildRights';

/** So many signs of the usual size have room on the scroll: a longer notice is written smaller. */
const roomy = 48;
const [usual, small] = [25, 20];

/** Who leads the guild, what is new, and today's gift. */
export class GuildInfoPanelExt extends GuildInfoPanel {
  private _leader!: HeroStand;
  /** Who is to stand there; he may change while one looks. */
  private _leaderId: Long | null = null;

  override Init(): void {
    super.Init();
    this._leader = new HeroStand(this.imgModel);
    this.editNotice.visible = false;
    const window = () => Mgr.uiMgr.GetPanelByType('GuildPanelExt')!;
    this.btnSkill.OnClick(() => window().ChangePanel(GuildEnum.PANEL_SKILL));
    this.btnBoss.OnClick(() => window().ChangePanel(GuildEnum.PANEL_BOSS));
    for (const part of [this.btnChange, this.labChange])
      part.OnClick(() => Mgr.uiMgr.ShowPanelByType('GuildNoticePanelExt'));
    this.btnDaily.OnClick(() => {
      if (Mgr.guild.isGeted) Mgr.tips.ShowNotice('已经领取');
      else Mgr.guild.SendReqWelfareRewardStateMessage();
    });
    this.btnQuit.OnClick(() => this._GoOrLeave());
    Turn(this.imgLight);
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
    Warmth.Quench(this.btnQuit);
  }

  override Update(): void {
    const { own, isGeted } = Mgr.guild;
    if (!own) return;
    if (!own.bangZhuid.Equal(this._leaderId)) {
      this._leaderId = own.bangZhuid;
      AskBriefs([own.bangZhuid], EnumBriefType.TEAM_MAP_INVISITE, true);
    }
    this.labGuildName1.SetText(own.guildName ?? '');
    this.labGuildLevel1.SetText(`${own.level}级`);
    this.labGuildMembers1.SetText(`${own.memberNum}/${MostMembers(own.level)}`);
    this.labBangZhu1.SetText(own.bangZhuName ?? '');
    this.labName.SetText(own.bangZhuName ?? '');
    const notice = CleanText(own.guildAnnouncement ?? '') || '暂无公告!';
    this.labNotice.SetFontSize(notice.length > roomy ? small : usual);
    this.labNotice.SetText(notice);
    this.labChange.visible = Mgr.guild.IsGuilder();
    this.imgGeted.visible = isGeted === true;
    this.imgCue.visible = this.imgLight.visible = isGeted === false;
    this.btnQuit.SetTitleText(this._isThere ? '退出领地' : '进入领地');
    Warmth.Choose(this.btnQuit, this._isThere || Mgr.guild.IsEvening());
  }

  private get _isThere(): boolean {
    return Mgr.sceneMap.ZoneType === EnumZoneType.TYPE_GUILDBOSS;
  }

  private _GoOrLeave(): void {
    if (this._isThere) {
      Mgr.zone.SendReqZoneOutToGameMessage();
      Mgr.uiMgr.HidePanelByType('GuildPanelExt');
    } else if (Mgr.guild.IsEvening()) Mgr.guild.SendReqGuildEnterForbiddenMessage();
    else Mgr.tips.ShowNotice('帮派活动尚未开启');
  }

  SetPlayerBriefMsg(brief: PlayerBriefInfo): void {
    if (brief.playerid.Equal(Mgr.guild.own?.bangZhuid)) this._leader.Show(LooksOf(brief));
  }
}
