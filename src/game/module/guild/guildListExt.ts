import { EscapeMarkup } from '#engine/common/markup';
import type { Long } from '#engine/net/long';
import { MUITableView, type TableCell, type TableSource } from '#engine/ui/base/tableView';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { GuildList } from '#game/ui/guild';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { GuildListItemExt } from './guildListItemExt';
import type { GuildInfo } from './guildRecords';
import { MaxMembers } from './guildRights';

/** Delay between two of the applications that one tap sends. */
const applicationDelayMs = 500;
/** Without a row for the guild's level, only the server knows. */
const HasRoom = ({ memberNum, level }: GuildInfo): boolean =>
  memberNum < (MaxMembers(level) || Number.POSITIVE_INFINITY);

/** Sorts by combat power, then level, then members; of equal guilds the older one comes first. */
const CompareByCombatPower = (a: GuildInfo, b: GuildInfo): number =>
  b.memberFightPower - a.memberFightPower ||
  b.level - a.level ||
  b.memberNum - a.memberNum ||
  a.createTime - b.createTime;

/** Guild page (帮派列表): all guilds. A player without a guild applies to one here, or creates one. */
export class GuildListExt extends GuildList implements TableSource {
  private _table!: MUITableView;
  private _guilds: GuildInfo[] = [];
  private _chosenId: Long | null = null;
  /** How many of the guilds with room the current quick application has reached. */
  private _quickApplicationCount = 0;
  private _quickApplyTimer = 0;

  override Init(): void {
    super.Init();
    for (const part of [this.imgEditBg, this.edite, this.btnFind]) part.visible = false;
    this._table = new MUITableView(this.imgBg1.width, this.imgBg1.height, this);
    this.imgBg1.addChild(this._table);
    this.btnApply.OnClick(() => this._ApplyToChosen());
    this.btnQuicly.OnClick(() => this._ApplyToAll());
    this.btnCeate.OnClick(() => this._OpenCreateDialog());
    this.Update();
  }

  override OnShow(): void {
    super.OnShow();
    MainButtonLight.ShowLight(this.btnApply);
    this.RequestData();
  }

  RequestData(): void {
    Mgr.guild.SendReqGuildGetGuildListMessage();
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnApply);
  }

  override Update(): void {
    this._guilds = Mgr.guild.guildMap.Values().sort(CompareByCombatPower);
    const canJoin = !Mgr.guild.isInGuild && Mgr.guild.hasGuildList;
    const hasNoGuilds = Mgr.guild.hasGuildList && !this._guilds.length;
    this.btnApply.visible = canJoin;
    this.btnQuicly.visible = this.btnCeate.visible = canJoin && !hasNoGuilds;
    this.btnApply.SetTitleText(hasNoGuilds ? '立即创建' : '申请加入');
    this.labNobody.visible = hasNoGuilds;
    this.imgBg.visible = !hasNoGuilds;
    this._table.ReloadData();
    this._ShowFlag();
  }

  private get _chosenGuild(): GuildInfo | undefined {
    return this._guilds.find(({ guildId }) => guildId.Equal(this._chosenId));
  }

  /** Shows the banner of the chosen guild, or of the first in the list. */
  private _ShowFlag(): void {
    const guild = this._chosenGuild ?? this._guilds[0];
    this.imgFlag.visible = this.labFlag.visible = Mgr.guild.hasGuildList;
    this.imgFlag.SetImage(`other/banghui/image/flag/${guild?.level ?? 1}.png`);
    this.labFlag.SetText(guild ? EscapeMarkup(guild.guildName) : '虚位以待');
  }

  private _OpenCreateDialog(): void {
    Mgr.uiMgr.ShowHidePanelByType('CreateGuildPanelExt');
  }

  private _ApplyToChosen(): void {
    const { _chosenGuild: guild } = this;
    if (!this._guilds.length) this._OpenCreateDialog();
    else if (!guild) Mgr.tips.ShowNotice('请选择一个帮会');
    else if (Mgr.guild.HasApplied(guild.guildId)) Mgr.tips.ShowNotice('已经提交申请，请勿重复');
    else if (!HasRoom(guild)) Mgr.tips.ShowNotice('申请失败，帮会人数已达上限');
    else Mgr.guild.SendReqGuildApplyAddMessage(guild.guildId);
  }

  /** Applies to one guild with room after the other, until one accepts the player. */
  private _ApplyToAll(): void {
    this._quickApplicationCount = 0;
    TimerUtil.ClearTimeout(this._quickApplyTimer);
    if (this._guilds.some(HasRoom)) this._ApplyToNext();
    else Mgr.tips.ShowNotice('没有符合加入条件的帮会');
  }

  private _ApplyToNext(): void {
    const guild = this._guilds.filter(HasRoom)[this._quickApplicationCount++];
    if (!guild || Mgr.guild.isInGuild || !Mgr.mainPlayer) return;
    if (!Mgr.guild.HasApplied(guild.guildId)) Mgr.guild.SendReqGuildApplyAddMessage(guild.guildId);
    this._quickApplyTimer = TimerUtil.SetTimeout(this, this._ApplyToNext, applicationDelayMs);
  }

  numberOfCellsInTableView = (): number => this._guilds.length;
  tableCellSizeForIndex = () => ({ width: this.imgBg1.width, height: 73 });

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const cell = table.DequeueRow(GuildListItemExt);
    const guild = this._guilds[index];
    cell.row.SetData(guild, index + 1, guild.guildId.Equal(this._chosenId));
    return cell;
  }

  tableCellTouched(table: MUITableView, { index }: TableCell): void {
    this._chosenId = this._guilds[index].guildId;
    table.RefreshCells();
    this._ShowFlag();
  }
}
