/*
 * Holds the pages of the boss window and the button that leads to what the open page shows.
 * `TabPages` keeps track of the open page; `showType` and `page` read it from there, and the other
 * methods decide by them. News about bosses and the clock tick are passed on only to pages that
 * list bosses. The button walks to the chosen boss on the first page, and on the others follows
 * `targetByPage`, so a new page with a tab needs an entry there too.
 */
import type { MUIPanel } from '#engine/ui/base/panel';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { TabPages } from '#engine/ui/base/tabPages';
import { swordCastingMapId, valleys } from '#game/data/mapKinds';
import { Mgr } from '#game/main/mgr';
import { EnumZoneActiveType as events } from '#game/module/majorevents/enumZoneActiveType';
import { WorldBossPanel } from '#game/ui/monster';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { BosssPanelType as kinds } from './bossLists';
import { ErenguBossMainExt } from './erenguBossMainExt';
import type { WorldBossMainExt } from './worldBossMainExt';

const [firstFloor, secondFloor] = valleys;
const valleyZoneId = 16_001;

interface PageTarget {
  /** The timed event that must be on. */
  eventType?: number;
  /**
   * Called without its object, so an implementation can't use `this`.
   */
  GoThere(): void;
}

/** Where the button of each page leads. On the first page it leads to the chosen boss instead. */
const targetByPage: Readonly<Record<number, PageTarget>> = {
  [kinds.VIP4ERENGU]: { GoThere: () => Mgr.map.FlyToMap(firstFloor.map) },
  [kinds.VIP10ERENGU]: { GoThere: () => Mgr.map.FlyToMap(secondFloor.map) },
  [kinds.ERENGU]: {
    eventType: events.TYPE_ERENGU,
    GoThere: () => Mgr.zone.SendReqZoneEnterToGameMessage(valleyZoneId),
  },
  [kinds.ZHUJIANTIANXIA]: { eventType: events.TYPE_ZHUJIANTIANXIA, GoThere: () => Mgr.map.FlyToMap(swordCastingMapId) },
};

/** The boss window. */
export class WorldBossPanelExt extends WorldBossPanel {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  private _pages!: TabPages;

  /**
   * Registers the window with the monster manager, which can reach it from then on, even before
   * `Init` has run.
   */
  constructor() {
    super();
    Mgr.monster.bossPanel = this;
  }

  override Init(): void {
    super.Init();
    const { sbtnErengu1, sbtnErengu2, sbtnZhujiantianxia, sbtnBosshome, sbtnErengu, sbtnJilu, sbtnJindi } = this;
    // The order matters: each tab takes the place of another before that one moves or is removed.
    // If `sbtnErengu1` moved first, `sbtnZhujiantianxia` would land on the place of `sbtnBosshome`
    // as well.
    sbtnZhujiantianxia.setPosition(sbtnErengu1.x, sbtnErengu1.y);
    sbtnErengu1.setPosition(sbtnBosshome.x, sbtnBosshome.y);
    sbtnErengu2.setPosition(sbtnErengu.x, sbtnErengu.y);
    for (const unusedTab of [sbtnBosshome, sbtnErengu, sbtnJilu, sbtnJindi]) unusedTab.removeFromParent();
    this.imglabNum.SetText(firstFloor.freeFromVip);
    this.imglabNum1.SetText(secondFloor.freeFromVip);
    this.imgBg.SetTouchEnabled(false);
    // Both valley floors share one class and differ only in the floor passed to it, hence the
    // functions instead of a class name.
    this._pages = new TabPages(
      this.imgBg,
      [
        [kinds.WORLDBOSS, this.sbtnWordboss, 'WorldBossMainExt'],
        [kinds.VIP4ERENGU, sbtnErengu1, () => new ErenguBossMainExt(firstFloor.floor)],
        [kinds.VIP10ERENGU, sbtnErengu2, () => new ErenguBossMainExt(secondFloor.floor)],
        [kinds.ZHUJIANTIANXIA, sbtnZhujiantianxia, 'ZhuJianTianXiaMainExt'],
        [kinds.ERENGU, null, 'ERenGuMainExt'],
      ],
      { keepsOpenPage: true },
    );
    this.btnGo.OnClick(() => this._OnGoButton());
  }

  /**
   * Before a page has been opened, the window counts as showing the field bosses.
   */
  get showType(): number {
    return this._pages.current ?? kinds.WORLDBOSS;
  }

  get page(): MUIPanel | undefined {
    return this._pages.page;
  }

  override OnShow(): void {
    super.OnShow();
    if (this.showType === kinds.WORLDBOSS) this._pages.Get<WorldBossMainExt>(kinds.WORLDBOSS)?.ClearChoice();
    // The page of the valley's event has no tab: only the event itself opens it.
    if (this.showType === kinds.ERENGU) this.ShowFieldBosses();
    Mgr.monster.SendReqQueryBossListMessage();
    MainButtonLight.ShowLight(this.btnGo);
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnGo);
  }

  /**
   * To open the page of the valley's event, call this after `OnShow`, which would otherwise
   * replace it with the field bosses.
   */
  ChangePanel(kind: number): void {
    this._pages.Show(kind);
  }

  /** Opens the page of field bosses, whichever page was open last. */
  ShowFieldBosses(): void {
    this.ChangePanel(kinds.WORLDBOSS);
  }

  ShowZhujian(): void {
    this.ChangePanel(kinds.ZHUJIANTIANXIA);
  }

  /**
   * The cast covers the valley pages too, so only `Update` and `OnFrame` may be used without
   * checking `showType` first. `boss` is read only on the first page.
   */
  private get _bossPage(): ErenguBossMainExt | WorldBossMainExt | undefined {
    const hasBossPage = ([kinds.WORLDBOSS, kinds.VIP4ERENGU, kinds.VIP10ERENGU] as number[]).includes(this.showType);
    return hasBossPage ? (this.page as WorldBossMainExt) : undefined;
  }

  /** Called when bosses or the number of today's kills have changed. */
  override Update(): void {
    this._bossPage?.Update();
  }

  /** Called every second. */
  OnFrame(): void {
    if (this.isVisibleInScene) this._bossPage?.OnFrame();
  }

  private _OnGoButton(): void {
    if (this.showType === kinds.WORLDBOSS) {
      const { boss } = this._bossPage!;
      if (!boss) return;
      Mgr.uiMgr.HideCoveringWindows();
      Mgr.monster.FindBoss(boss);
    } else {
      const { eventType, GoThere } = targetByPage[this.showType];
      // The valley floors have no `eventType` and skip this check. For the others, the windows
      // stay open if the event is off, so that the player can choose something else.
      if (eventType && !Mgr.majorevents.IsOn(eventType)) {
        Mgr.tips.ShowNotice('活动未开启');
        return;
      }
      // The event's cue isn't needed any more.
      if (eventType) Mgr.activeMark.HideCue(eventType);
      Mgr.uiMgr.HideCoveringWindows();
      GoThere();
    }
  }
}
