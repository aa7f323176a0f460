import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import type { TaskTrackPanelExt } from '#game/module/task/taskTrackPanelExt';
import { BoxTaskPanel } from '#game/ui/timeactivities';
import { TextUtil } from '#game/utils/textUtil';
import type { Node } from '#platform/node';
import { MasterBucketUtil } from './masterBucketUtil';

const linkColor = '2ed515';
const ChestLink = (name: string) => `宝箱: ${TextUtil.AddColor(`<u>${name}</u>`, linkColor)}`;

/**
 * The chest contest (掌门斗宝), shown in place of the quest tracker near the chests. A tap on the name of a market leads
 * there, a tap beside the names to the other market.
 */
export class BoxTaskPanelExt extends BoxTaskPanel {
  href = 0;
  bInArea: boolean | null = null;
  private data = MasterBucketUtil.CheckActivityIsOpen();
  private timerId = 0;

  constructor(
    _place?: Node,
    private readonly _host?: TaskTrackPanelExt,
  ) {
    super();
  }

  override Init(): void {
    super.Init();
    this.imgBg.OnClick(() => this._GoToMarket(1 - this.href));
    for (const [i, name] of [this.labKill1, this.labKill2].entries()) name.OnClick(() => this._GoToMarket(i));
  }

  private _GoToMarket(market: number): void {
    this.href = market;
    MasterBucketUtil.AutoPath2ActivityRange(market);
  }

  InitView(): void {
    if (!MasterBucketUtil.CheckActivityIsOpen()) return;
    this.labFB.SetString('[活动] ');
    this.labName.SetString('掌门斗宝');
    this.labKill1.SetHtmlText(ChestLink('东集市掌门宝箱'));
    this.labKill2.SetHtmlText(ChestLink('西集市掌门宝箱'));
    this.UpdateView();
  }

  UpdateView(): void {
    this.data = MasterBucketUtil.CheckActivityIsOpen();
    this.labKill3.FormatHtmlText(...MasterBucketUtil.GetGatherCount());
  }

  override onEnter(): void {
    super.onEnter();
    this.timerId = TimerUtil.TimeUpdate(this.OnTimer, this, 1);
    this.OnTimer();
  }

  override onExit(): void {
    TimerUtil.ClearTimeUpdate(this.timerId);
    super.onExit();
  }

  /** Shows the quest tracker again when the player has all chests or leaves the area. */
  OnTimer(): void {
    const [openedCount, maxCount] = MasterBucketUtil.GetGatherCount();
    if (openedCount >= maxCount) {
      this._host?.HideOtherTrack();
      return;
    }
    const isInArea = MasterBucketUtil.CheckPlayerInActivityMapArea();
    if (isInArea !== this.bInArea) {
      this.bInArea = isInArea;
      if (isInArea) this._host?.ShowOtherTrack();
      else this._host?.HideOtherTrack();
    }
    const end = Mgr.majorevents.EndOf(this.data);
    this.labTime.SetString(TextUtil.SecondToHMS2(end - Mgr.login.GetServerTime() / 1000));
  }
}
