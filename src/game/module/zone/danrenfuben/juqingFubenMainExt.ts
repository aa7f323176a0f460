import { MUIPageView } from '#engine/ui/base/pageView';
import { Widget } from '#engine/ui/base/widget';
import { Q_global } from '#game/data/bean/global';
import { Q_story, Q_zone } from '#game/data/bean/zones';
import { Mgr } from '#game/main/mgr';
import { JuqingFubenMain } from '#game/ui/zone/danrenfuben';
import { ItemUtil } from '#game/utils/itemUtil';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { ParseUtil } from '#game/utils/parseUtil';
import { EnumZoneType } from '../enumZoneType';
import { TaskRewardsGridCon } from '../taskRewardsGridCon';
import type { ZoneBasicInfo } from '../zoneMessages';
import { ZonesOf } from './fubenStrip';
import { JuqingFubenFrameExt } from './juqingFubenFrameExt';

const dungeonsPerChapter = 3;
/** The highlight around a dungeon is larger than its picture. */
const lightMarginPx = 42;
const sweepRewardsGlobalId = 1007;
const cellGapPx = 16;
const SweepState = { POSSIBLE: 0, NOTHING: 1, DONE: 2 } as const;

/** Page of the story dungeons, by chapters. */
export class JuqingFubenMainExt extends JuqingFubenMain {
  /** A value of `SweepState`. */
  hasSDRaward: number = SweepState.POSSIBLE;
  readonly _zoneInfoHash = new Map<number, ZoneBasicInfo>();
  private readonly _rewardCon = new TaskRewardsGridCon();
  private _pageView!: MUIPageView;
  private _chapters: JuqingFubenFrameExt[] = [];
  /** The dungeon of the player's quest, which is shown first; 0 for none. */
  private _questZoneId = 0;
  /** The dungeon that was last shown automatically. The player may have turned the page since then. */
  private _shownZoneId = 0;

  override Init(): void {
    super.Init();
    const { width, height } = this.imgBgOne;
    this.gridItem9.visible = false;
    this.imgTiaokuang.addChild(this._rewardCon);
    this._pageView = new MUIPageView(width + 2 * lightMarginPx, height + lightMarginPx);
    this._pageView.setPosition(-lightMarginPx, -lightMarginPx);
    this.imgBgOne.addChild(this._pageView);
    const zones = ZonesOf(EnumZoneType.TYPE_JQ).map(({ q_id }) => q_id);
    for (let first = 0; first + dungeonsPerChapter <= zones.length; first += dungeonsPerChapter) {
      const chapter = new JuqingFubenFrameExt(
        zones.slice(first, first + dungeonsPerChapter),
        this._chapters.length + 1,
      );
      const [page, chapterHolder] = [new Widget(), new Widget()];
      chapterHolder.setPosition(lightMarginPx, lightMarginPx);
      chapterHolder.addChild(chapter);
      page.addChild(chapterHolder);
      this._chapters.push(chapter);
      this._pageView.addChild(page);
    }
    this._pageView.OnPageTurned(() => this._BuildChapters());
    this.btnLeft.OnClick(() => this._ShowChapter(this._pageView.GetCurrentPageIndex() - 1));
    this.btnRight.OnClick(() => this._ShowChapter(this._pageView.GetCurrentPageIndex() + 1));
    for (const arrow of [this.btnLeft, this.btnRight]) arrow.SetSoundName('page');
    this.btnYijiansaodang.OnClick(() => this._RequestSweep());
  }

  override OnShow(): void {
    super.OnShow();
    const models = ParseUtil.ReadList<number>(Q_global.Get(sweepRewardsGlobalId)?.q_string_value);
    const items = models.map((model) => ItemUtil.ItemIdToItem(model));
    const { gridItem9, imgTiaokuang } = this;
    this._rewardCon.ShowRow(items, gridItem9, cellGapPx, false, imgTiaokuang.uiWidth - cellGapPx - gridItem9.x);
    this.UpdateData(Mgr.zone.ZoneInfosOf(EnumZoneType.TYPE_JQ));
    Mgr.zone.SendReqZoneBasicObtainToGameMessage(EnumZoneType.TYPE_JQ);
  }

  override Update(): void {
    this._BuildChapters();
    this._UpdateSweepButton();
  }

  override OnHide(): void {
    super.OnHide();
    this._questZoneId = this._shownZoneId = 0;
    this._rewardCon.Clear();
    for (const chapter of this._chapters) chapter.HideRaward();
  }

  // Chapters

  /** Shows the chapter of a dungeon. */
  ScrollToZone(zoneId: number): void {
    this._questZoneId = zoneId;
    this._ShowDungeon(zoneId);
  }

  private _ShowDungeon(zoneId: number): void {
    if (zoneId === this._shownZoneId) return;
    this._shownZoneId = zoneId;
    this._ShowChapter(this._chapters.findIndex(({ zones }) => zones.includes(zoneId)));
  }

  private _ShowChapter(index: number): void {
    if (index < 0 || index >= this._chapters.length) return;
    this._pageView.ScrollToPage(index);
    this._BuildChapters();
  }

  /** Builds the chapter on screen and its neighbours, which the player can drag into view. */
  private _BuildChapters(): void {
    const pageIndex = this._pageView.GetCurrentPageIndex();
    const infos = [...this._zoneInfoHash.values()];
    for (const chapter of this._chapters.slice(Math.max(0, pageIndex - 1), pageIndex + 2)) chapter.Show(infos);
    this.btnLeft.visible = pageIndex > 0;
    this.btnRight.visible = pageIndex < this._chapters.length - 1;
  }

  /** Sets the dungeons' records, and shows the next one that can be played today. */
  UpdateData(zoneInfos: readonly ZoneBasicInfo[]): void {
    // The server may have newer dungeons than the client's tables.
    const knownInfos = zoneInfos.filter(({ zoneModelid }) => Q_story.Get(zoneModelid));
    for (const info of knownInfos) this._zoneInfoHash.set(info.zoneModelid, info);
    const next = knownInfos.find(({ zoneModelid, crossnum }) => crossnum < Q_story.Get(zoneModelid)!.q_challenge_num);
    this._ShowDungeon(this._questZoneId || (next?.zoneModelid ?? 0));
    this.Update();
  }

  // Sweeping

  private _UpdateSweepButton(): void {
    const { level } = Mgr.player.mainPlayer.attributeData;
    const clearedZones = [...this._zoneInfoHash.values()].filter(
      ({ zoneModelid, isFirst }) => isFirst === 1 && level >= (Q_zone.Get(zoneModelid)?.q_level ?? 0),
    );
    const hasEntriesLeft = clearedZones.some(
      ({ zoneModelid, crossnum }) => crossnum < Q_story.Get(zoneModelid)!.q_challenge_num,
    );
    if (this._zoneInfoHash.size)
      this.hasSDRaward = hasEntriesLeft
        ? SweepState.POSSIBLE
        : clearedZones.length
          ? SweepState.DONE
          : SweepState.NOTHING;
    this.imgCue.visible = hasEntriesLeft;
    // Highlights the sweep button only if no dungeon can be cleared for the first time.
    const isSweepNext = hasEntriesLeft && !this._chapters.some(({ nextZone }) => nextZone);
    MainButtonLight.SetMainStyle(this.btnYijiansaodang, isSweepNext);
  }

  private _RequestSweep(): void {
    if (this.hasSDRaward === SweepState.NOTHING) Mgr.tips.ShowNotice('当前无可扫荡副本，通关副本后可扫荡');
    else if (this.hasSDRaward === SweepState.DONE) Mgr.tips.ShowNotice('今日已扫荡 请明日再来');
    else Mgr.zone.SendReqBattleZoneSweepToGameMessage(EnumZoneType.TYPE_JQ);
  }
}
