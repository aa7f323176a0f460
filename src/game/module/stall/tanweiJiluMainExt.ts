import { MUITableView, type TableCell } from '#engine/ui/base/tableView';
import { Mgr } from '#game/main/mgr';
import { TanweiJiluMain } from '#game/ui/stall';
import { JiaoyiListExt } from './jiaoyiListExt';

const rowHeight = 108;
const mostKept = 30;

/** The book of what has been sold and bought. */
export class TanweiJiluMainExt extends TanweiJiluMain {
  private _table!: MUITableView;

  override Init(): void {
    super.Init();
    this._table = new MUITableView(this.imgBg1.width, this.imgBg1.height, this);
    this.imgBg1.addChild(this._table);
    this.labCue.FormatHtmlText(mostKept);
  }

  override OnShow(): void {
    super.OnShow();
    Mgr.stall.SendReqLookStallLogMessage();
    this.Update();
  }

  override Update(): void {
    this.labCue1.visible = Mgr.stall.notesList?.length === 0;
    this._table.ReloadData();
  }

  numberOfCellsInTableView = () => Mgr.stall.notesList?.length ?? 0;
  tableCellSizeForIndex = () => ({ width: this._table.width, height: rowHeight });

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const cell = table.DequeueRow(JiaoyiListExt);
    cell.row.SetData(Mgr.stall.notesList![index]);
    return cell;
  }
}
