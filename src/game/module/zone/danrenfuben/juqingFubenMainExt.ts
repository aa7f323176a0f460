import { MUIPageView } from '#engine/ui/base/pageView';
import { Widget } from '#engine/ui/base/widget';
import { Q_global } from '#game/data/bean/global';
import { Q_story, Q_zone } from '#game/data/bean/zones';
import { Mgr } from '#game/main/mgr';
import { JuqingFubenMain } from '#game/ui/zone/danrenfuben';
import { ItemUtil } from '#game/utils/itemUtil';
import { Warmth } from '#game/utils/warmth';
import { EnumZoneType } from '../enumZoneType';
import { TaskRewardsGridCon } from '../taskRewardsGridCon';
import type { ZoneBasicInfo } from '../zoneMessages';
import { ZonesOf } from './fubenStrip';
import { JuqingFubenFrameExt } from './juqingFubenFrameExt';

const scenesOfChapter = 3;
/** The light around a scene reaches so far beyond it. */
const margin = 42;
const sweepRewards = 1007;
const gap = 16;
const Sweep = { POSSIBLE: 0, NOTHING: 1, DONE: 2 } as const;

/** The story is played again, chapter by chapter. */
export class JuqingFubenMainExt extends JuqingFubenMain {
  /** Whether there is something to sweep. */
  hasSDRaward: number = Sweep.POSSIBLE;
  readonly _zoneInfoHash = new Map<number, ZoneBasicInfo>();
  private readonly _rewardCon = new TaskRewardsGridCon();
  private _pageView!: MUIPageView;
  private _chapters: JuqingFubenFrameExt[] = [];
  /** The scene to which an errand has led him; it comes before what else could be played. */
  private _led = 0;
  /** To which he has been turned last: he may have turned on since. */
  private _shownZone = 0;

  override Init(): void {
    super.Init();
    const { width, height } = this.imgBgOne;
    this.gridItem9.visible = false;
    this.imgTiaokuang.addChild(this._rewardCon);
    this._pageView = new MUIPageView(width + 2 * margin, height + margin);
    this._pageView.setPosition(-margin, -margin);
    this.imgBgOne.addChild(this._pageView);
    const zones = ZonesOf(EnumZoneType.TYPE_JQ).map(({ q_id }) => q_id);
    for (let first = 0; first + scenesOfChapter <= zones.length; first += scenesOfChapter) {
      const chapter = new JuqingFubenFrameExt(zones.slice(first, first + scenesOfChapter), this._chapters.length + 1);
      const [page, place] = [new Widget(), new Widget()];
      place.setPosition(margin, margin);
      place.addChild(chapter);
      page.addChild(place);
      this._chapters.push(chapter);
      this._pageView.addChild(page);
    }
    this._pageView.OnPage(() => this._Prepare());
    this.btnLeft.OnClick(() => this._Turn(this._pageView.GetCurrentPageIndex() - 1));
    this.btnRight.OnClick(() => this._Turn(this._pageView.GetCurrentPageIndex() + 1));
    for (const arrow of [this.btnLeft, this.btnRight]) arrow.SetSoundName('page');
    this.btnYijiansaodang.OnClick(() => this._Sweep());
  }

  override OnShow(): void {
    super.OnShow();
    const models = JSON.parse(Q_global.Get(sweepRewards)?.q_string_value || '[]') as number[];
    const items = models.map((model) => ItemUtil.ItemIdToItem(model));
    this._rewardCon.ShowRow(items, this.gridItem9, gap, false);
    this.UpdateData(Mgr.zone.InfosOf(EnumZoneType.TYPE_JQ));
    Mgr.zone.SendReqZoneBasicObtainToGameMessage(EnumZoneType.TYPE_JQ);
  }

  override Update(): void {
    this._Prepare();
    this._ShowSweep();
  }

  override OnHide(): void {
    super.OnHide();
    this._led = this._shownZone = 0;
    this._rewardCon.Clear();
    for (const chapter of this._chapters) chapter.HideRaward();
  }

  // Chapters

  /** To the chapter in which a dungeon is told. */
  TurnTo(zoneId: number): void {
    this._led = zoneId;
    this._TurnTo(zoneId);
  }

  private _TurnTo(zoneId: number): void {
    if (zoneId === this._shownZone) return;
    this._shownZone = zoneId;
    this._Turn(this._chapters.findIndex(({ zones }) => zones.includes(zoneId)));
  }

  private _Turn(index: number): void {
    if (index < 0 || index >= this._chapters.length) return;
    this._pageView.ScrollToPage(index);
    this._Prepare();
  }

  /** A finger may already pull at the page beside: both neighbours are made with this one. */
  private _Prepare(): void {
    const at = this._pageView.GetCurrentPageIndex();
    const infos = [...this._zoneInfoHash.values()];
    for (const chapter of this._chapters.slice(Math.max(0, at - 1), at + 2)) chapter.Show(infos);
    this.btnLeft.visible = at > 0;
    this.btnRight.visible = at < this._chapters.length - 1;
  }

  /** Leads to what can be played next. */
  UpdateData(zoneInfos: readonly ZoneBasicInfo[]): void {
    for (const info of zoneInfos) this._zoneInfoHash.set(info.zoneModelid, info);
    const next = zoneInfos.find(({ zoneModelid, crossnum }) => crossnum < Q_story.Get(zoneModelid)!.q_challenge_num);
    this._TurnTo(this._led || (next?.zoneModelid ?? 0));
    this.Update();
  }

  // Once more, all at once

  private _ShowSweep(): void {
    const { level } = Mgr.player.mainPlayer.attributeData;
    const known = [...this._zoneInfoHash.values()].filter(
      ({ zoneModelid, isFirst }) => isFirst === 1 && level >= (Q_zone.Get(zoneModelid)?.q_level ?? 0),
    );
    const isLeft = known.some(({ zoneModelid, crossnum }) => crossnum < Q_story.Get(zoneModelid)!.q_challenge_num);
    if (this._zoneInfoHash.size) this.hasSDRaward = isLeft ? Sweep.POSSIBLE : known.length ? Sweep.DONE : Sweep.NOTHING;
    this.imgCue.visible = isLeft;
    // The story goes on first.
    const isNext = isLeft && !this._chapters.some(({ next }) => next);
    Warmth.Choose(this.btnYijiansaodang, isNext);
  }

  private _Sweep(): void {
    if (this.hasSDRaward === Sweep.NOTHING) Mgr.tips.ShowNotice('当前无可扫荡副本，通关副本后可扫荡');
    else if (this.hasSDRaward === Sweep.DONE) Mgr.tips.ShowNotice('今日已扫荡 请明日再来');
    else Mgr.zone.SendReqBattleZoneSweepToGameMessage(EnumZoneType.TYPE_JQ);
  }
}
