import { ScrollDirection, ScrollView } from '#engine/ui/base/scrollView';
import { MUITableView, type TableCell } from '#engine/ui/base/tableView';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_timing } from '#game/data/bean/timedActivities';
import { Mgr } from '#game/main/mgr';
import { RazezActivitiesMain } from '#game/ui/gossip';
import { ItemUtil } from '#game/utils/itemUtil';
import { LabelView } from '#game/utils/labelView';
import { ShowItems } from '#game/utils/parts';
import { RazezActivitiesListExt } from './razezActivitiesListExt';
import { type Schedule, SchedulesOf } from './schedule';

/** The list is renewed at every full five minutes, when events begin and end. */
const reloadSeconds = 300;
const rewardGapPx = 6;

/** Page (限时活动): the timetable of events, and a description of the chosen one. */
export class RazezActivitiesMainExt extends RazezActivitiesMain {
  data: readonly Schedule[] = [];
  _curShowId = 0;
  private _list!: MUITableView;
  private _rewardRow!: ScrollView;
  private _description!: LabelView;
  private _timer = 0;

  override Init(): void {
    super.Init();
    this._list = new MUITableView(this.imgList.width, this.imgList.height, this);
    this.imgList.addChild(this._list);
    const { imgBg2, gridItem } = this;
    this._rewardRow = new ScrollView(imgBg2.width, imgBg2.height);
    this._rewardRow.SetDirection(ScrollDirection.Horizontal);
    imgBg2.addChild(this._rewardRow);
    gridItem.removeFromParent(false);
    this._rewardRow.addChild(gridItem);
    this._description = new LabelView(this.labCue2);
  }

  override OnShow(): void {
    super.OnShow();
    this.Reload();
    this._ScheduleReload();
  }

  override OnHide(): void {
    super.OnHide();
    TimerUtil.ClearTimeUpdate(this._timer);
  }

  private _ScheduleReload(): void {
    const now = Math.floor(Mgr.login.GetServerTime() / 1000);
    this._timer = TimerUtil.SetTimeout(
      this,
      () => {
        this.Reload();
        this._ScheduleReload();
      },
      (reloadSeconds - (now % reloadSeconds)) * 1000,
    );
  }

  Reload(): void {
    this.data = SchedulesOf(Mgr.login.GetServerTime());
    this._list.ReloadData();
    this.SetCurActiveShow(this._curShowId || this.data[0]?.data.q_id);
  }

  override Update(): void {
    this.Reload();
  }

  SetCurActiveShow(id: number): void {
    const row = Q_timing.Get(id);
    if (!row) return;
    const isNew = id !== this._curShowId;
    this._curShowId = id;
    if (isNew) this._list.ReloadData();
    this.imgBg.SetImage(`other/richangrenwu/image/bgyou/${id}.png`);
    this.labTitle.FormatHtmlText(row.q_name);
    this.labCue2.FormatHtmlText((row.q_introduce ?? '').replaceAll('|', '<br>'));
    this._description.FitText();
    const rewardItems = ItemUtil.ParseReward(row.q_item_show);
    this.imgBg2.visible = rewardItems.length > 0;
    ShowItems(this.gridItem, rewardItems, rewardGapPx);
    const { _rewardRow: rewardRow } = this;
    const rewardsWidth = rewardItems.length * (this.gridItem.width + rewardGapPx) - rewardGapPx;
    rewardRow.SetInnerSize(Math.max(rewardRow.width, rewardsWidth), rewardRow.height);
    if (isNew) for (const view of [rewardRow, this._description]) view.ScrollToTop();
  }

  numberOfCellsInTableView = () => this.data.length;
  tableCellSizeForIndex = () => ({ width: this.imgList.width, height: 130 });

  tableCellAtIndex(table: MUITableView, index: number): TableCell {
    const cell = table.DequeueRow(RazezActivitiesListExt);
    cell.row.SetActivityId(this.data[index], this._curShowId);
    return cell;
  }

  tableCellTouched(_table: MUITableView, { index }: TableCell): void {
    this.SetCurActiveShow(this.data[index].data.q_id);
  }
}
