import type { Long } from '#engine/net/long';
import type { MUILabel } from '#engine/ui/base/label';
import { MUITableView, type TableCell, type TableSource } from '#engine/ui/base/tableView';
import { Mgr } from '#game/main/mgr';
import { LooksOf } from '#game/module/player/heroModel';
import { FigureStand } from '#game/module/player/heroStand';
import { EnumBriefType, EnumDetails, RequestBriefs } from '#game/module/player/playerBriefs';
import type { PlayerBriefInfo } from '#game/module/player/playerRecords';
import { GuildMember } from '#game/ui/guild';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { TimeUtil } from '#game/utils/timeUtil';
import { GuildMemberItemExt } from './guildMemberItemExt';
import { ReqGuildGetMemberListMessage } from './guildMessages';
import type { MemberInfo } from './guildRecords';
import { MaxMembers } from './guildRights';

type MemberOrder = (a: MemberInfo, b: MemberInfo) => number;

const CompareByOffice: MemberOrder = (a, b) => a.guildPowerLevel - b.guildPowerLevel;
const CompareByCombatPower: MemberOrder = (a, b) => b.fightPower - a.fightPower;
/** Online members first, then by combat power. */
const defaultOrder: MemberOrder = (a, b) =>
  Number(b.isOnline > 0) - Number(a.isOnline > 0) || CompareByCombatPower(a, b) || CompareByOffice(a, b);

const leaveQuestion = '是否确认退出帮会?';

/** Scale of the player's figure: a larger one would reach behind the list. */
const figureScale = 0.86;

/** Guild page (帮派成员): the members, and the button to leave the guild. */
export class GuildMemberExt extends GuildMember implements TableSource {
  private _table!: MUITableView;
  private _members: MemberInfo[] = [];
  /** How the player has sorted the list; null in the default order. */
  private _sorting: { column: MUILabel; isReversed: boolean; order: MemberOrder } | null = null;
  private _chosenId: Long | null = null;
  private _figure!: FigureStand;

  override Init(): void {
    super.Init();
    this._figure = new FigureStand(this.imgModel, figureScale);
    this._table = new MUITableView(this.imgBg1.width, this.imgBg1.height, this);
    this.imgBg1.addChild(this._table);
    this._SortOnTap(this.labJob, CompareByOffice, CompareByCombatPower);
    this._SortOnTap(this.labLevel, (a, b) => b.level - a.level, CompareByOffice);
    this._SortOnTap(this.labFight, CompareByCombatPower, CompareByOffice);
    this._SortOnTap(this.labGongxian, (a, b) => b.devoteValue - a.devoteValue, CompareByOffice);
    this._SortOnTap(this.labLastTime, (a, b) => b.lastOnlineTime - a.lastOnlineTime, CompareByOffice);
    this.sbtnGouxuan.SetButtonState('uncheck');
    this.sbtnGouxuan.OnClick(() => this.Update());
    this.btnApplyMember.OnClick(() => Mgr.uiMgr.ShowHidePanelByType('GuildApplyListExt'));
    Mgr.guild.memberMark.ShowOnDot(this.imgTanhao);
    this.btnQuit.OnClick(() => this._LeaveOrDissolve());
    this.labDownTime.visible = false;
  }

  /** A tap on the column's title sorts by the column, another tap in reverse order. */
  private _SortOnTap(head: MUILabel, order: MemberOrder, secondOrder: MemberOrder): void {
    head.SetTouchEnabled(true);
    head.OnClick(() => {
      const isReversed = this._sorting?.column === head && !this._sorting.isReversed;
      this._sorting = {
        column: head,
        isReversed,
        order: (a, b) => (isReversed ? order(b, a) : order(a, b)) || secondOrder(a, b) || defaultOrder(a, b),
      };
      this.Update();
    });
  }

  override OnShow(): void {
    super.OnShow();
    MainButtonLight.ShowLight(this.btnApplyMember);
    // A link may have led past the page of the guild, which requests its record.
    if (!Mgr.guild.ownGuild) Mgr.guild.SendReqUpdateGuildInfoMessage();
    this.RequestData();
    this._sorting = null;
    this._RequestDetails(this._chosenId ?? Mgr.player.mainPlayer.sid, false);
    this.Update();
  }

  RequestData(): void {
    Mgr.guild.SendReqGuildGetMemberListMessage();
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnApplyMember);
    // A player who is expelled while the dialog is open needn't decide any more.
    Mgr.tips.WithdrawDialog(leaveQuestion);
    // A player who has lost the guild can still read the applications.
    if (Mgr.guild.isInGuild) Mgr.uiMgr.HidePanelByType('GuildApplyListExt');
  }

  /** Called when a list of members has arrived. The player's sorting ends unless the page had requested the list. */
  CallBackProp(): void {
    if (!Mgr.msgMgr.requests.GetAnswered(ReqGuildGetMemberListMessage)) this._sorting = null;
  }

  override Update(): void {
    const members = Mgr.guild.guildMembers.Values();
    const isOnlineMember = ({ isOnline }: MemberInfo) => isOnline > 0;
    const isChosen = ({ playerId }: MemberInfo) => playerId.Equal(this._chosenId);
    // The chosen member has left the guild: the player is shown instead.
    if (members.length && !members.some(isChosen)) this._RequestDetails(Mgr.player.mainPlayer.sid, false);
    this._members = (this.sbtnGouxuan.GetState() === 'check' ? members.filter(isOnlineMember) : [...members]).sort(
      this._sorting?.order ?? defaultOrder,
    );
    this._table.ReloadData();
    const maxMembers = MaxMembers(Mgr.guild.ownGuild?.level ?? 0);
    this.labCue.FormatHtmlText(members.filter(isOnlineMember).length, members.length, maxMembers);
    this.SetJiesanState();
  }

  SetJiesanState(): void {
    const { dissolvesAtSeconds } = Mgr.guild;
    const title = dissolvesAtSeconds ? '取消解散' : '解散帮会';
    this.btnQuit.SetTitleText(Mgr.guild.IsGuilder() ? title : '退出帮会');
    this.labDownTime.visible = dissolvesAtSeconds > 0;
    if (dissolvesAtSeconds)
      this.labDownTime.CountTo(dissolvesAtSeconds, { format: (left) => `${TimeUtil.SecondToDHMS2(left)}后删除` });
  }

  private _LeaveOrDissolve(): void {
    const isBeingDissolved = Mgr.guild.dissolvesAtSeconds > 0;
    if (!Mgr.guild.IsGuilder()) Mgr.tips.AskPlayer(leaveQuestion, () => Mgr.guild.SendReqGuildQuitMessage());
    else if (isBeingDissolved)
      Mgr.tips.AskPlayer('是否确认取消解散帮会?', () => Mgr.guild.SendReqGuildDeleteGuildMessage(0));
    else Mgr.tips.AskPlayer('是否确认解散帮会?', () => Mgr.guild.SendReqGuildDeleteGuildMessage(1));
  }

  /** Requests the member's looks. With `opensWindow`, the answer also opens the member's window. */
  private _RequestDetails(id: Long, opensWindow: boolean): void {
    this._chosenId = id;
    RequestBriefs([id], EnumBriefType.TEAM_MAP_INVISITE, !opensWindow);
  }

  SetPlayerBriefMsg(brief: PlayerBriefInfo): void {
    if (!brief.playerid.Equal(this._chosenId)) return;
    this._figure.Show(LooksOf(brief));
    if (!Mgr.msgMgr.requests.mayOpenWindow) return;
    Mgr.uiMgr.ShowPanelByType('OtherRolePanelExt').SetData(brief, EnumDetails.OPEN_MODE_GUILD_MEMBER);
  }

  numberOfCellsInTableView = (): number => this._members.length;
  tableCellSizeForIndex = () => ({ width: this.imgBg1.width, height: 65 });

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const cell = table.DequeueRow(GuildMemberItemExt);
    const member = this._members[index];
    cell.row.SetData(member, index, member.playerId.Equal(this._chosenId));
    return cell;
  }

  tableCellTouched(table: MUITableView, { index }: TableCell): void {
    this._RequestDetails(this._members[index].playerId, true);
    table.RefreshCells();
  }
}
