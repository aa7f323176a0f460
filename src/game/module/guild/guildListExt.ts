import type { Long } from '#engine/net/long';
import { MUITableView, type TableCell, type TableSource } from '#engine/ui/base/tableView';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { GuildList } from '#game/ui/guild';
import { Warmth } from '#game/utils/warmth';
import { GuildListItemExt } from './guildListItemExt';
import type { GuildInfo } from './guildRecords';
import { MostMembers } from './guildRights';

/** In ms, between two applications of one tap. */
const pause = 500;
const HasRoom = ({ memberNum, level }: GuildInfo): boolean => memberNum < MostMembers(level);

/** The strongest first; of equals the older one. */
const ByStrength = (a: GuildInfo, b: GuildInfo): number =>
  b.memberFightPower - a.memberFightPower ||
  b.level - a.level ||
  b.memberNum - a.memberNum ||
  a.createTime - b.createTime;

/** All guilds; who has none applies here, or founds one. */
export class GuildListExt extends GuildList implements TableSource {
  private _table!: MUITableView;
  private _guilds: GuildInfo[] = [];
  private _chosen: Long | null = null;
  /** How many of those with room have been asked by one tap. */
  private _asked = 0;
  private _next = 0;

  override Init(): void {
    super.Init();
    for (const part of [this.imgEditBg, this.edite, this.btnFind]) part.visible = false;
    this._table = new MUITableView(this.imgBg1.width, this.imgBg1.height, this);
    this.imgBg1.addChild(this._table);
    this.btnApply.OnClick(() => this._Apply());
    this.btnQuicly.OnClick(() => this._JoinQuickly());
    this.btnCeate.OnClick(() => this._Found());
    this.Update();
  }

  override OnShow(): void {
    super.OnShow();
    Warmth.Light(this.btnApply);
    Mgr.guild.SendReqGuildGetGuildListMessage();
  }

  override OnHide(): void {
    super.OnHide();
    Warmth.Quench(this.btnApply);
  }

  override Update(): void {
    this._guilds = Mgr.guild.guildMap.Values().sort(ByStrength);
    const isFree = !Mgr.guild.isInGuild && Mgr.guild.isListed;
    const isFirst = Mgr.guild.isListed && !this._guilds.length;
    this.btnApply.visible = isFree;
    this.btnQuicly.visible = this.btnCeate.visible = isFree && !isFirst;
    this.btnApply.SetTitleText(isFirst ? '立即创建' : '申请加入');
    this.labNobody.visible = isFirst;
    this.imgBg.visible = !isFirst;
    this._table.ReloadData();
    this._ShowFlag();
  }

  private get _guild(): GuildInfo | undefined {
    return this._guilds.find(({ guildId }) => guildId.Equal(this._chosen));
  }

  /** The colours of the chosen one, or of the strongest. */
  private _ShowFlag(): void {
    const guild = this._guild ?? this._guilds[0];
    this.imgFlag.visible = this.labFlag.visible = Mgr.guild.isListed;
    this.imgFlag.SetImage(`other/banghui/image/flag/${guild?.level ?? 1}.png`);
    this.labFlag.SetText(guild ? (guild.guildName ?? '') : '虚位以待');
  }

  private _Found(): void {
    Mgr.uiMgr.ShowHidePanelByType('CreateGuildPanelExt');
  }

  private _Apply(): void {
    const { _guild: guild } = this;
    if (!this._guilds.length) this._Found();
    else if (!guild) Mgr.tips.ShowNotice('请选择一个帮会');
    else if (Mgr.guild.HasApplied(guild.guildId)) Mgr.tips.ShowNotice('已经提交申请，请勿重复');
    else if (!HasRoom(guild)) Mgr.tips.ShowNotice('申请失败，帮会人数已达上限');
    else Mgr.guild.SendReqGuildApplyAddMessage(guild.guildId);
  }

  /** One after the other, until one has taken him in. */
  private _JoinQuickly(): void {
    this._asked = 0;
    TimerUtil.ClearTimeout(this._next);
    if (this._guilds.some(HasRoom)) this._AskNext();
    else Mgr.tips.ShowNotice('没有符合加入条件的帮会');
  }

  private _AskNext(): void {
    const guild = this._guilds.filter(HasRoom)[this._asked++];
    if (!guild || Mgr.guild.isInGuild || !Mgr.mainPlayer) return;
    if (!Mgr.guild.HasApplied(guild.guildId)) Mgr.guild.SendReqGuildApplyAddMessage(guild.guildId);
    this._next = TimerUtil.SetTimeout(this, this._AskNext, pause);
  }

  numberOfCellsInTableView = (): number => this._guilds.length;
  tableCellSizeForIndex = () => ({ width: this.imgBg1.width, height: 73 });

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const cell = table.DequeueRow(GuildListItemExt);
    const guild = this._guilds[index];
    cell.row.SetData(guild, index + 1, guild.guildId.Equal(this._chosen));
    return cell;
  }

  tableCellTouched(table: MUITableView, { index }: TableCell): void {
    this._chosen = this._guilds[index].guildId;
    table.RefreshCells();
    this._ShowFlag();
  }
}
