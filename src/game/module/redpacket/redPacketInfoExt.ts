import type { Long } from '#engine/net/long';
import { MUITableView, type TableCell } from '#engine/ui/base/tableView';
import { UIUtil } from '#engine/utils/uiUtil';
import { RedPacketCue } from '#game/ui/redpacket';
import { RedPacketListInfoExt } from './redPacketListInfoExt';
import type { RedPacketInfo, RedPacketMoneyInfo } from './redpacketMessages';

/** The shares of one red packet (红包), and the player's own. */
export class RedPacketInfoExt extends RedPacketCue {
  override isClosePanel = true;
  private _list!: MUITableView;
  private _listInfo: readonly RedPacketMoneyInfo[] = [];
  private _bestPlayerId: Long | null = null;

  override Init(): void {
    super.Init();
    this._list = new MUITableView(this.imgList.width, this.imgList.height, this);
    this.imgList.addChild(this._list);
  }

  SetData({ reveivers, bestPlayerid, itemNum, myNum }: RedPacketInfo): void {
    this._listInfo = reveivers;
    this._bestPlayerId = bestPlayerid;
    UIUtil.ConnectLabelHtmlText(this.labGold, [itemNum]);
    this.imglabNum.SetText(myNum);
    this._list.ReloadData();
    this._list.ScrollToTop();
  }

  numberOfCellsInTableView = () => this._listInfo.length;
  tableCellSizeForIndex = () => ({ width: 464, height: 70 });

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const cell = table.DequeueRow(RedPacketListInfoExt);
    cell.row.SetData(this._listInfo[index], this._bestPlayerId);
    cell.row.imgBg.visible = index % 2 === 0;
    return cell;
  }
}
