import { MUITableView, type TableCell, type TableSource } from '#engine/ui/base/tableView';
import { Mgr } from '#game/main/mgr';
import { TeamShenqingPanel } from '#game/ui/team';
import { TeamShenqingListExt } from './teamShenqingListExt';

const rowHeight = 108;

/** Players who have applied to join. */
export class TeamShenqingPanelExt extends TeamShenqingPanel implements TableSource {
  private _table!: MUITableView;

  override Init(): void {
    super.Init();
    this._table = new MUITableView(this.imgBg.width, this.imgBg.height, this);
    this.imgBg.addChild(this._table);
    this.btnQingkong.OnClick(() => {
      Mgr.team.applyList.Clear();
      Mgr.team.ApplyChanged();
    });
  }

  override OnShow(): void {
    super.OnShow();
    this.Update();
  }

  override Update(): void {
    const isEmpty = Mgr.team.applyList.IsEmpty();
    this.imgCue.visible = isEmpty;
    this.btnQingkong.visible = !isEmpty;
    this.labCue.SetText(isEmpty ? '似乎没有人申请加入队伍！' : '选择你喜欢的队友加入队伍吧！');
    this._table.ReloadData();
  }

  numberOfCellsInTableView = (): number => Mgr.team.applyList.Size();
  tableCellSizeForIndex = () => ({ width: this.imgBg.width, height: rowHeight });

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const cell = table.DequeueRow(TeamShenqingListExt);
    cell.row.SetData(Mgr.team.applyList.Values()[index]);
    return cell;
  }
}
