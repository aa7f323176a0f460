import { MUITableView, type TableCell } from '#engine/ui/base/tableView';
import { Mgr } from '#game/main/mgr';
import { TanweiJiluMain } from '#game/ui/stall';
import { JiaoyiListExt } from './jiaoyiListExt';

const rowHeightPx = 108;
const maxLogEntries = 30;

/** Market page (记录): the player's sales and purchases. */
export class TanweiJiluMainExt extends TanweiJiluMain {
  private _table!: MUITableView;

  override Init(): void {
    super.Init();
    this._table = new MUITableView(this.imgBg1.width, this.imgBg1.height, this);
    this.imgBg1.addChild(this._table);
    this.labCue.FormatHtmlText(maxLogEntries);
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
  tableCellSizeForIndex = () => ({ width: this._table.width, height: rowHeightPx });

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const cell = table.DequeueRow(JiaoyiListExt);
    cell.row.SetData(Mgr.stall.notesList![index]);
    return cell;
  }
}
