import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import type { TaskTrackPanelExt } from '#game/module/task/taskTrackPanelExt';
import { BoxTaskPanel } from '#game/ui/timeactivities';
import { TextUtil } from '#game/utils/textUtil';
import type { Node } from '#platform/node';
import { MasterBucketUtil } from './masterBucketUtil';

const green = '2ed515';
const Chest = (name: string) => `宝箱: ${TextUtil.AddColor(`<u>${name}</u>`, green)}`;

/** In place of the tasks, while he stands where the masters' chests lie. A tap leads to the other market, or to the one whose name he touches. */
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
    this.imgBg.OnClick(() => this._GoTo(1 - this.href));
    for (const [i, name] of [this.labKill1, this.labKill2].entries()) name.OnClick(() => this._GoTo(i));
  }

  private _GoTo(market: number): void {
    this.href = market;
    Mgr.team.followState = false;
    MasterBucketUtil.AutoPath2ActivityRange(market);
  }

  InitView(): void {
    if (!MasterBucketUtil.CheckActivityIsOpen()) return;
    this.labFB.SetString('[活动] ');
    this.labName.SetString('掌门斗宝');
    this.labKill1.SetHtmlText(Chest('东集市掌门宝箱'));
    this.labKill2.SetHtmlText(Chest('西集市掌门宝箱'));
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

  /** Who has all that he may take, or walks away, has his tasks back. */
  OnTimer(): void {
    const [gathered, most] = MasterBucketUtil.GetGatherCount();
    if (gathered >= most) {
      this._host?.HideOtherTrack();
      return;
    }
    const isThere = MasterBucketUtil.CheckPlayerInActivityMapArea();
    if (isThere !== this.bInArea) {
      this.bInArea = isThere;
      if (isThere) this._host?.ShowOtherTrack();
      else this._host?.HideOtherTrack();
    }
    const end = this.data ? this.data.startTime + this.data.endTime : 0;
    this.labTime.SetString(TextUtil.SecondToHMS2(end - Mgr.login.GetServerTime() / 1000));
  }
}
