import { PanelClassDic } from '#engine/ui/base/panelClassDic';
import { MUITableView, type TableCell } from '#engine/ui/base/tableView';
import { Mgr } from '#game/main/mgr';
import { CommonMain } from '#game/ui/dailyactivity/panel';
import { Stand } from '#game/utils/parts';
import { EnumActivityType as types } from '#game/ways/activityKinds';
import { ActivityUtil } from '#game/ways/activityUtil';
import { type ActivityPage, RevealReady } from './activityPage';
import { type ActivityRow, rowOf } from './activityRowsExt';
import { type ActivityVo, DatesOf } from './activityVo';

const host = 1107;
const rowSize = { width: 806, height: 150 };

/** A list of deeds and what they bring, of goods for others, or of bargains; somebody invites to it. */
export class CommonPanel extends CommonMain implements ActivityPage {
  private activityList: readonly ActivityVo[] = [];
  private cellList: readonly ActivityVo[] = [];
  private _list!: MUITableView;
  private _isHosted = false;

  override Init(): void {
    super.Init();
    this._list = new MUITableView(this.imgContent.width, this.imgContent.height, this);
    this.imgContent.addChild(this._list);
  }

  SetActivityList(list: readonly ActivityVo[], isOpen: boolean): void {
    this.activityList = list;
    const [{ tabName, activityImgName }] = list;
    this.labName.SetText(tabName ?? '');
    this.labTime.FormatHtmlText(DatesOf(list[0]));
    if (!this._isHosted) Stand(this.imgModel, Number(activityImgName) || host);
    this._isHosted = true;
    this.UpdateActivityInfo(isOpen);
    if (isOpen) RevealReady(this._list, this.cellList);
  }

  UpdateSingleActivity({ subPanelType, mainPanelKey, tabKey }: ActivityVo): void {
    this.UpdateActivityInfo(false);
    if (subPanelType !== types.EXCHANGE) {
      RevealReady(this._list, this.cellList);
      return;
    }
    // What has been given away may be missing for another.
    Mgr.dailyactivity.Renew(ActivityUtil.GetActivityList(mainPanelKey, tabKey));
  }

  UpdateActivityInfo(isOpen: boolean): void {
    const before = this.cellList.length;
    this.cellList = ActivityUtil.GetListByCorrelation(this.activityList);
    if (this.cellList[0]?.subPanelType === types.DAILY_REBATE)
      this.cellList = ActivityUtil.GetLimitList(this.cellList).sort(ActivityUtil.SortByStatus);
    if (isOpen || before !== this.cellList.length) this._list.ReloadData();
    else this._list.RefreshCells();
  }

  numberOfCellsInTableView = () => this.cellList.length;
  tableCellSizeForIndex = () => rowSize;

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const activity = this.cellList[index];
    const cell = table.DequeueRow<ActivityRow>(rowOf(activity.subPanelType));
    cell.row.SetData(activity);
    return cell;
  }
}

PanelClassDic.CommonPanel = CommonPanel;
