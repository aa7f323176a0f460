import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { MUITableView, type TableCell } from '#engine/ui/base/tableView';
import { Mgr } from '#game/main/mgr';
import { RedPacketMain } from '#game/ui/redpacket';
import { RedPacketListInfo1Ext } from './redPacketListInfo1Ext';
import type { RedPacketReceiveRecords } from './redpacketMessages';

/** All shares of red packets that the player has received. */
export class RedPacketMainExt extends RedPacketMain {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  override isClosePanel = true;
  private _list!: MUITableView;
  private _records: readonly RedPacketReceiveRecords[] = [];

  override Init(): void {
    super.Init();
    this._list = new MUITableView(this.imgList.width, this.imgList.height, this);
    this.imgList.addChild(this._list);
    this.labNone.visible = false;
    this.CallOnOpen(() => Mgr.redpacket.SendReqOpenRedPacketRecordPanelMessage());
  }

  SetData(records: readonly RedPacketReceiveRecords[]): void {
    this._records = records;
    this.labGold1.SetText(`${records.reduce((sum, { receiverNum }) => sum + receiverNum, 0)}元宝`);
    this.labNone.visible = !records.length;
    this._list.ReloadData();
  }

  numberOfCellsInTableView = () => this._records.length;
  tableCellSizeForIndex = () => ({ width: 740, height: 82 });

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const cell = table.DequeueRow(RedPacketListInfo1Ext);
    cell.row.SetData(this._records[index]);
    return cell;
  }
}
