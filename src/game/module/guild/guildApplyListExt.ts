import { MUITableView, type TableCell, type TableSource } from '#engine/ui/base/tableView';
import { Mgr } from '#game/main/mgr';
import { GuildApplyList } from '#game/ui/guild';
import { GuildApplyItemExt } from './guildApplyItemExt';
import { GuildConfig } from './guildRecords';

/** Applications to the player's guild. The guild leader and the deputy accept or reject them. */
export class GuildApplyListExt extends GuildApplyList implements TableSource {
  private _table!: MUITableView;

  override Init(): void {
    super.Init();
    this._table = new MUITableView(this.imgBg1.width, this.imgBg1.height, this);
    this.imgBg1.addChild(this._table);
    this.btnAutoSure.OnClick(() => this._DecideAll(1));
    this.btnAutoFail.OnClick(() => this._DecideAll(0));
    this.sbtnChoose.OnClick(() => {
      const vipAutoJoin = Number(this.sbtnChoose.GetState() === 'check');
      if (Mgr.guild.MayAcceptApplications()) Mgr.guild.SendReqGuildConfigMessage(new GuildConfig({ vipAutoJoin }));
      else this.SetVipState();
    });
  }

  override OnShow(): void {
    super.OnShow();
    Mgr.guild.SendReqApplyListMessage();
    Mgr.guild.SendReqUpdateGuildInfoMessage();
    this.Update();
  }

  override Update(): void {
    this.SetVipState();
    this.btnAutoSure.visible = this.btnAutoFail.visible = Mgr.guild.MayAcceptApplications();
    this.labNone.visible = Mgr.guild.guildAppliedHash.IsEmpty();
    this._table.ReloadData();
  }

  SetVipState(): void {
    this.sbtnChoose.SetButtonState(Mgr.guild.guildConfig?.vipAutoJoin ? 'check' : 'uncheck');
  }

  private _DecideAll(agree: number): void {
    const ids = Mgr.guild.guildAppliedHash.Values().map(({ applyerId }) => applyerId);
    if (ids.length) Mgr.guild.DecideApplications(ids, agree);
    else Mgr.tips.ShowNotice('不存在申请玩家!');
  }

  numberOfCellsInTableView = (): number => Mgr.guild.guildAppliedHash.Size();
  tableCellSizeForIndex = () => ({ width: this.imgBg1.width, height: 93 });

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const cell = table.DequeueRow(GuildApplyItemExt);
    cell.row.SetData(Mgr.guild.guildAppliedHash.Values()[index], index);
    return cell;
  }
}
