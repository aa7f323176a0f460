import { PanelClassDic } from '#engine/ui/base/panelClassDic';
import { MUITableView, type TableCell } from '#engine/ui/base/tableView';
import type { WindowFigure } from '#game/data/windowFigures';
import { Mgr } from '#game/main/mgr';
import { CommonMain } from '#game/ui/dailyactivity/panel';
import { ShowFigure } from '#game/utils/parts';
import { EnumActivityType as types } from '#game/ways/activityKinds';
import { ActivityUtil } from '#game/ways/activityUtil';
import { type ActivityPage, ScrollToReady } from './activityPage';
import { type ActivityRow, RowClassOf } from './activityRowsExt';
import type { ActivityVo } from './activityVo';

/** Figures beside the rows, by the rows' type. */
const figureByRowType: Readonly<Record<number, WindowFigure>> = {
  [types.EXCHANGE]: 'master',
  [types.BARGAIN]: 'merchant',
  [types.DAILY_REBATE]: 'womanInBlue',
};
const rowSize = { width: 806, height: 150 };

/** Promotion page with a list of deals: rewards, exchanges or reduced prices. A figure stands beside it. */
export class CommonPanel extends CommonMain implements ActivityPage {
  private activityList: readonly ActivityVo[] = [];
  private cellList: readonly ActivityVo[] = [];
  private _list!: MUITableView;
  private _hasFigure = false;

  override Init(): void {
    super.Init();
    this._list = new MUITableView(this.imgContent.width, this.imgContent.height, this);
    this.imgContent.addChild(this._list);
  }

  SetActivityList(list: readonly ActivityVo[], isOpen: boolean): void {
    this.activityList = list;
    const [{ tabName, subPanelType }] = list;
    this.labName.SetText(tabName ?? '');
    this.labTime.FormatHtmlText(list[0].durationStr);
    if (!this._hasFigure) ShowFigure(this.imgModel, figureByRowType[subPanelType] ?? 'storyteller');
    this._hasFigure = true;
    this.UpdateActivityInfo(isOpen);
    if (isOpen) ScrollToReady(this._list, this.cellList);
  }

  UpdateSingleActivity({ subPanelType, mainPanelKey, tabKey }: ActivityVo): void {
    this.UpdateActivityInfo(false);
    // The items that were given away may be missing for another exchange.
    if (subPanelType === types.EXCHANGE)
      Mgr.dailyactivity.RequestUpdate(ActivityUtil.GetActivityList(mainPanelKey, tabKey));
  }

  UpdateActivityInfo(isOpen: boolean): void {
    const previousCount = this.cellList.length;
    this.cellList = ActivityUtil.GetListByCorrelation(this.activityList);
    if (this.cellList[0]?.subPanelType === types.DAILY_REBATE)
      this.cellList = ActivityUtil.GetLimitList(this.cellList).sort(ActivityUtil.SortByStatus);
    if (isOpen || previousCount !== this.cellList.length) this._list.ReloadData();
    else this._list.RefreshCells();
  }

  numberOfCellsInTableView = () => this.cellList.length;
  tableCellSizeForIndex = () => rowSize;

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const activity = this.cellList[index];
    const cell = table.DequeueRow<ActivityRow>(RowClassOf(activity.subPanelType));
    cell.row.SetData(activity);
    return cell;
  }
}

PanelClassDic.CommonPanel = CommonPanel;
