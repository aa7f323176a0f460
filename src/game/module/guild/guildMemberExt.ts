import type { Long } from '#engine/net/long';
import type { MUILabel } from '#engine/ui/base/label';
import { MUITableView, type TableCell, type TableSource } from '#engine/ui/base/tableView';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { LooksOf } from '#game/module/player/heroModel';
import { HeroStand } from '#game/module/player/heroStand';
import { EnumBriefType, EnumDetails } from '#game/module/player/playerBriefs';
import type { PlayerBriefInfo } from '#game/module/player/playerRecords';
import { GuildMember } from '#game/ui/guild';
import { TimeUtil } from '#game/utils/timeUtil';
import { Warmth } from '#game/utils/warmth';
import { GuildMemberItemExt } from './guildMemberItemExt';
import type { MemberInfo } from './guildRecords';
import { MostMembers } from './guildRights';

type Order = (a: MemberInfo, b: MemberInfo) => number;

const ByOffice: Order = (a, b) => a.guildPowerLevel - b.guildPowerLevel;
const ByPower: Order = (a, b) => b.fightPower - a.fightPower;
/** Whoever is here comes first, then who is strong. */
const usual: Order = (a, b) => b.isOnline - a.isOnline || ByPower(a, b) || ByOffice(a, b);

/** In seconds: nobody tells of what the others have come to meanwhile. */
const lookAgain = 10;

const leaving = '是否确认退出帮会?';

/** He stands beside the scroll, not behind it. */
const beside = 0.86;

/** Who belongs to the guild; what can be done with them, and how one leaves. */
export class GuildMemberExt extends GuildMember implements TableSource {
  private _table!: MUITableView;
  private _members: MemberInfo[] = [];
  private _order: Order = usual;
  /** Which way each column has been sorted last. */
  private readonly _isTurned = new Map<MUILabel, boolean>();
  /** The next list is the page's own question, and no reason to read in another order. */
  private _isAsked = false;
  private _chosen: Long | null = null;
  /** He has been chosen by hand: who he is opens. */
  private _isMeeting = false;
  private _hero!: HeroStand;
  private _timer = 0;

  override Init(): void {
    super.Init();
    this._hero = new HeroStand(this.imgModel, beside);
    this._table = new MUITableView(this.imgBg1.width, this.imgBg1.height, this);
    this.imgBg1.addChild(this._table);
    this._Sort(this.labJob, ByOffice, ByPower);
    this._Sort(this.labLevel, (a, b) => b.level - a.level, ByOffice);
    this._Sort(this.labFight, ByPower, ByOffice);
    this._Sort(this.labGongxian, (a, b) => b.devoteValue - a.devoteValue, ByOffice);
    this._Sort(this.labLastTime, (a, b) => b.lastOnlineTime - a.lastOnlineTime, ByOffice);
    this.sbtnGouxuan.SetButtonState('uncheck');
    this.sbtnGouxuan.OnClick(() => this.Update());
    this.btnApplyMember.OnClick(() => Mgr.uiMgr.ShowHidePanelByType('GuildApplyListExt'));
    Mgr.guild.memberMark.Show(this.imgTanhao);
    this.btnQuit.OnClick(() => this._Leave());
    this.labDownTime.visible = false;
  }

  /** A tap sorts by the column, another one the other way round. */
  private _Sort(head: MUILabel, order: Order, otherwise: Order): void {
    head.SetTouchEnabled(true);
    head.OnClick(() => {
      const isTurned = this._isTurned.get(head) === false;
      this._isTurned.set(head, isTurned);
      this._order = (a, b) => (isTurned ? order(b, a) : order(a, b)) || otherwise(a, b) || usual(a, b);
      this.Update();
    });
  }

  override OnShow(): void {
    super.OnShow();
    Warmth.Light(this.btnApplyMember);
    this.Refresh();
    this._timer = TimerUtil.TimeUpdate(this.Refresh, this, lookAgain);
    this._order = usual;
    this._Ask(this._chosen ?? Mgr.player.mainPlayer.sid, false);
    this.Update();
  }

  override OnHide(): void {
    super.OnHide();
    TimerUtil.ClearTimeUpdate(this._timer);
    Warmth.Quench(this.btnApplyMember);
    // Who has been sent away while he was hesitating isn't asked any more.
    Mgr.tips.Withdraw(leaving);
    // Who has lost his guild meanwhile may read on.
    if (Mgr.guild.isInGuild) Mgr.uiMgr.HidePanelByType('GuildApplyListExt');
  }

  /** What the world knows of the others has changed with him. */
  override Refresh(): void {
    this._isAsked = true;
    Mgr.guild.SendReqGuildGetMemberListMessage();
  }

  /** A column sorts the list until the next one comes. */
  CallBackProp(): void {
    if (!this._isAsked) this._order = usual;
    this._isAsked = false;
  }

  override Update(): void {
    const all = Mgr.guild.guildMembers.Values();
    const isHere = ({ isOnline }: MemberInfo) => isOnline > 0;
    const isChosen = ({ playerId }: MemberInfo) => playerId.Equal(this._chosen);
    // Who has gone isn't looked at any more.
    if (all.length && !all.some(isChosen)) this._Ask(Mgr.player.mainPlayer.sid, false);
    this._members = (this.sbtnGouxuan.GetState() === 'check' ? all.filter(isHere) : [...all]).sort(this._order);
    this._table.ReloadData();
    const most = MostMembers(Mgr.guild.own?.level ?? 0);
    this.labCue.FormatHtmlText(all.filter(isHere).length, all.length, most);
    this.SetJiesanState();
  }

  SetJiesanState(): void {
    const { deleteTime } = Mgr.guild;
    const title = deleteTime ? '取消解散' : '解散帮会';
    this.btnQuit.SetTitleText(Mgr.guild.IsGuilder() ? title : '退出帮会');
    this.labDownTime.visible = deleteTime > 0;
    if (deleteTime) this.labDownTime.CountTo(deleteTime, { format: (left) => `${TimeUtil.SecondToDHMS2(left)}后删除` });
  }

  private _Leave(): void {
    const isEnding = Mgr.guild.deleteTime > 0;
    if (!Mgr.guild.IsGuilder()) Mgr.tips.Ask(leaving, () => Mgr.guild.SendReqGuildQuitMessage());
    else if (isEnding) Mgr.tips.Ask('是否确认取消解散帮会?', () => Mgr.guild.SendReqGuildDeleteGuildMessage(0));
    else Mgr.tips.Ask('是否确认解散帮会?', () => Mgr.guild.SendReqGuildDeleteGuildMessage(1));
  }

  private _Ask(id: Long, isMeeting: boolean): void {
    this._chosen = id;
    this._isMeeting = isMeeting;
    Mgr.player.SendReqPlayerBriefMessage([id], EnumBriefType.TEAM_MAP_INVISITE);
  }

  SetPlayerBriefMsg(brief: PlayerBriefInfo): void {
    if (!brief.playerid.Equal(this._chosen)) return;
    this._hero.Show(LooksOf(brief));
    const isMeeting = this._isMeeting && Mgr.msgMgr.requests.mayOpenWindow;
    this._isMeeting = false;
    if (!isMeeting) return;
    Mgr.uiMgr.ShowPanelByType('OtherRolePanelExt').SetData(brief, EnumDetails.OPEN_MODE_GUILD_MEMBER);
  }

  numberOfCellsInTableView = (): number => this._members.length;
  tableCellSizeForIndex = () => ({ width: this.imgBg1.width, height: 65 });

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const cell = table.DequeueRow(GuildMemberItemExt);
    const member = this._members[index];
    cell.row.SetData(member, index, member.playerId.Equal(this._chosen));
    return cell;
  }

  tableCellTouched(table: MUITableView, { index }: TableCell): void {
    this._Ask(this._members[index].playerId, true);
    table.RefreshCells();
  }
}
