import type { MUIPanel } from '#engine/ui/base/panel';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { TabPages } from '#engine/ui/base/tabPages';
import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import { ShuTongPanel } from '#game/ui/growth';
import { BtnGroupUtil as functions } from '#game/ways/btnGroupUtil';
import { AskBeforeLeaving, LinePageFactory, type RailTab, RailTabs } from './railTabs';
import type { ShutongEquipPanelExt } from './shutongEquipPanelExt';

const { SHUTONG, BAOQI, JIANLING, ZHAOSHI } = EnumResline;
const { M_SHORTCUT, M_JINJIE, M_SHUTONG } = functions;
/** The book boy's gear page. His growth line has a page of its own, `SHUTONG`. */
const gearPage = 0;

const pageByFunction = new Map([
  [functions.toKey(M_SHUTONG, functions.SHUTONG_SHUTONG), gearPage],
  [functions.toKey(M_SHUTONG, functions.SHUTONG_RIDE), BAOQI],
  [functions.toKey(M_SHUTONG, functions.SHUTONG_JIANZHAO), ZHAOSHI],
  [functions.toKey(M_SHUTONG, functions.SHUTONG_JIANLING), JIANLING],
  [functions.toKey(M_JINJIE, functions.JINJIE_SHUTONG), gearPage],
  [functions.toKey(M_JINJIE, functions.JINJIE_BAOQI), BAOQI],
]);

/** The book boy window (书童): his gear, his growth line, and the lines of his mount, sword spirit and sword moves. */
export class ShuTongPanelExt extends ShuTongPanel {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  private _pages!: TabPages;
  private _tabs: RailTab[] = [];
  private _railTabs!: RailTabs;

  override Init(): void {
    super.Init();
    const createTab = (
      type: number,
      name: string,
      words: string,
      title: string,
      ...functionIds: [number, number]
    ): RailTab => ({
      type,
      button: this[`sbtn${name}` as 'sbtnShutong'],
      label: this[`lab${words}` as 'labRide'],
      title: this[`imgTitle${title}` as 'imgTitleSt'],
      functionIds,
      mark: Mgr.resline.lineMarks.get(type || SHUTONG)!,
    });
    this._tabs = [
      createTab(gearPage, 'Shutong', 'Jiaose', 'St', M_SHORTCUT, functions.SHORT_SHUTONG),
      createTab(BAOQI, 'Zuoqi', 'Ride', 'Bq', M_JINJIE, functions.JINJIE_BAOQI),
      createTab(JIANLING, 'Jianling', 'Jianling', 'Jl', M_SHUTONG, functions.SHUTONG_JIANLING),
      createTab(ZHAOSHI, 'Zhaoshi', 'Zhaoshi', 'Zs', M_SHUTONG, functions.SHUTONG_JIANZHAO),
    ];
    this._railTabs = new RailTabs(this._tabs, this.imgWarn);
    this._pages = new TabPages(
      this.imgBg,
      [
        ...this._tabs.map(
          ({ type, button }) => [type, button, type ? LinePageFactory(type) : 'ShutongEquipPanelExt'] as const,
        ),
        [SHUTONG, this.sbtnShutong, LinePageFactory(SHUTONG)],
      ],
      {
        isOpen: (type) => AskBeforeLeaving(this.showType, () => this.ChangePanel(type)),
        beforeShow: () => this._railTabs.ShowTitle(this.showType === SHUTONG ? gearPage : this.showType),
      },
    );
    this.btnClose.OnClick(() => {
      if (AskBeforeLeaving(this.showType, () => this._HideWindow())) this._HideWindow();
    });
    for (const key of pageByFunction.keys())
      functions.registerNewFuncOpenedCallback(this, Math.floor(key / 100), key % 100);
  }

  private _HideWindow = (): void => Mgr.uiMgr.HidePanel(this);

  get showType(): number {
    return this._pages.current ?? gearPage;
  }

  get showPanel(): MUIPanel | undefined {
    return this._pages.page;
  }

  get bookBoy(): ShutongEquipPanelExt | undefined {
    return this._pages.Get<ShutongEquipPanelExt>(gearPage);
  }

  IsResline = (type: number): boolean => type === this.showType;

  override OnShow(): void {
    super.OnShow();
    const openTypes = this._ReposBtns();
    if (openTypes.length) this.ChangePanel(openTypes.includes(this.showType) ? this.showType : openTypes[0]);
    else Mgr.tips.ShowNotice('没有开放功能');
  }

  /** Opens a page. For the book boy's growth line it opens his gear page, which leads there. */
  ChangePanel(type: number): void {
    this._pages.Show(type === SHUTONG ? gearPage : type);
  }

  /** Opens the book boy's growth line, from his gear page. */
  ShowGrowthLine(): void {
    this._pages.Show(SHUTONG);
  }

  // Tabs of open features

  OnNewFuncOpened(): void {
    this._ReposBtns();
  }

  OnNewFuncOpenedAndChangePanel(main?: number, sub?: number): void {
    const type = main && sub ? pageByFunction.get(functions.toKey(main, sub)) : undefined;
    if (type !== undefined) this.ChangePanel(type);
  }

  _ReposBtns(): number[] {
    return this._railTabs.ShowTabs(({ functionIds }) => functions.IsFunctionOpen(...functionIds));
  }
}
