import { type MUICheckBox, STATE_CHECK, STATE_UNCHECK } from '#engine/ui/base/checkBox';
import type { MUIImage } from '#engine/ui/base/image';
import { MUITableView, type TableCell } from '#engine/ui/base/tableView';
import { LevelMain, TuangouMain } from '#game/ui/dailyactivity/panel';
import { ActivityUtil } from '#game/ways/activityUtil';
import { ScrollToReady } from './activityPage';
import { type ActivityRow, LevelListExt, TuanGouListExt } from './activityRowsExt';
import type { ActivityVo } from './activityVo';

const tabPitchPx = 160;

/** A list that is divided into parts. Each part has a tab above the list, with a red dot while it has a reward. */
class TabbedList {
  private readonly _tabs: MUICheckBox[] = [];
  private readonly _redDots: MUIImage[] = [];
  private readonly _table: MUITableView;
  private _groups: readonly ActivityVo[][] = [];
  private _rows: readonly ActivityVo[] = [];
  private _chosenIndex = 0;

  constructor(
    private readonly _page: { sbtnCue: MUICheckBox; imgWarn: MUIImage; imgBg1: MUIImage } & MUIImage,
    private readonly _RowClass: new () => ActivityRow,
  ) {
    _page.sbtnCue.visible = _page.imgWarn.visible = false;
    this._table = new MUITableView(_page.imgBg1.width, _page.imgBg1.height, this);
    _page.imgBg1.addChild(this._table);
  }

  /** Shows the part at `index`, or the last one if there are fewer. */
  Show(list: readonly ActivityVo[], index = this._chosenIndex): void {
    this._groups = ActivityUtil.GetTabHashByKey(list, 'thirdPanelKey').Values();
    const { sbtnCue, imgWarn } = this._page;
    while (this._tabs.length < this._groups.length) {
      const [tab, dot, i] = [sbtnCue.clone(), imgWarn.clone(), this._tabs.length];
      tab.setPosition(sbtnCue.x + tabPitchPx * i, sbtnCue.y);
      tab.OnClick(() => {
        this._ChooseTab(i);
        this._table.ScrollToTop();
        this.ScrollToReward();
      });
      dot.setPosition(imgWarn.x + tabPitchPx * i, imgWarn.y);
      this._page.addChild(tab);
      this._page.addChild(dot);
      this._tabs.push(tab);
      this._redDots.push(dot);
    }
    for (const [i, tab] of this._tabs.entries()) {
      const [first] = this._groups[i] ?? [];
      tab.visible = !!first;
      // A promotion that isn't divided has only its own name. An empty text would leave the layout's.
      if (first) tab.SetText(first.thirdPanelName || first.tabName || ' ');
    }
    this._ChooseTab(Math.min(index, this._groups.length - 1));
  }

  private _ChooseTab(index: number): void {
    this._chosenIndex = index;
    for (const [i, tab] of this._tabs.entries()) tab.SetButtonState(i === index ? STATE_CHECK : STATE_UNCHECK);
    this.UpdateRows();
  }

  ScrollToReward(): void {
    ScrollToReady(this._table, this._rows);
  }

  UpdateRows(): void {
    for (const [i, dot] of this._redDots.entries())
      dot.visible = i < this._groups.length && ActivityUtil.IsRewardStatus(this._groups[i]);
    this._rows = ActivityUtil.GetListByCorrelation(this._groups[this._chosenIndex] ?? []);
    this._table.ReloadData();
  }

  numberOfCellsInTableView = () => this._rows.length;
  tableCellSizeForIndex = () => ({ width: 806, height: 150 });

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const cell = table.DequeueRow(this._RowClass);
    cell.row.SetData(this._rows[index]);
    return cell;
  }
}

/** Promotion page: rewards for what all players have bought together (团购). */
export class TuangouMainExt extends TuangouMain {
  private _tabbedList!: TabbedList;

  override Init(): void {
    super.Init();
    this._tabbedList = new TabbedList(this, TuanGouListExt);
  }

  SetActivityList(list: readonly ActivityVo[], isOpen: boolean): void {
    this._tabbedList.Show(list, isOpen ? Number.POSITIVE_INFINITY : undefined);
    if (isOpen) this._tabbedList.ScrollToReward();
  }

  UpdateSingleActivity(): void {
    this._tabbedList.UpdateRows();
  }
}

/** Promotion page: rewards that are divided into parts, such as days. */
export class LevelMainExt extends LevelMain {
  private _tabbedList: TabbedList | null = null;

  SetData(list?: readonly ActivityVo[]): void {
    if (!list) return;
    this._tabbedList ??= new TabbedList(this, LevelListExt);
    this._tabbedList.Show(list, 0);
  }
}
