import type { MUIPanel } from '#engine/ui/base/panel';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { TabPages } from '#engine/ui/base/tabPages';
import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import { ShuTongPanel } from '#game/ui/growth';
import { BtnGroupUtil as functions } from '#game/ways/btnGroupUtil';
import { LinePage, MayLeave, type RailTab, RailTabs } from './railTabs';
import type { ShutongEquipPanelExt } from './shutongEquipPanelExt';

const { SHUTONG, BAOQI, JIANLING, ZHAOSHI } = EnumResline;
const { M_SHORTCUT, M_JINJIE, M_SHUTONG } = functions;
/** The page of the boy himself; his own growth line has another one behind it. */
const boyPage = 0;

const pagesOf = new Map([
  [functions.toKey(M_SHUTONG, functions.SHUTONG_SHUTONG), boyPage],
  [functions.toKey(M_SHUTONG, functions.SHUTONG_RIDE), BAOQI],
  [functions.toKey(M_SHUTONG, functions.SHUTONG_JIANZHAO), ZHAOSHI],
  [functions.toKey(M_SHUTONG, functions.SHUTONG_JIANLING), JIANLING],
  [functions.toKey(M_JINJIE, functions.JINJIE_SHUTONG), boyPage],
  [functions.toKey(M_JINJIE, functions.JINJIE_BAOQI), BAOQI],
]);

/** The book boy, and the lines that go with him. */
export class ShuTongPanelExt extends ShuTongPanel {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  private _pages!: TabPages;
  private _tabs: RailTab[] = [];
  private _rail!: RailTabs;

  override Init(): void {
    super.Init();
    const Make = (type: number, name: string, words: string, title: string, ...func: [number, number]): RailTab => ({
      type,
      button: this[`sbtn${name}` as 'sbtnShutong'],
      words: this[`lab${words}` as 'labRide'],
      title: this[`imgTitle${title}` as 'imgTitleSt'],
      func,
      mark: Mgr.resline.marks.get(type || SHUTONG)!,
    });
    this._tabs = [
      Make(boyPage, 'Shutong', 'Jiaose', 'St', M_SHORTCUT, functions.SHORT_SHUTONG),
      Make(BAOQI, 'Zuoqi', 'Ride', 'Bq', M_JINJIE, functions.JINJIE_BAOQI),
      Make(JIANLING, 'Jianling', 'Jianling', 'Jl', M_SHUTONG, functions.SHUTONG_JIANLING),
      Make(ZHAOSHI, 'Zhaoshi', 'Zhaoshi', 'Zs', M_SHUTONG, functions.SHUTONG_JIANZHAO),
    ];
    this._rail = new RailTabs(this._tabs, this.imgWarn);
    this._pages = new TabPages(
      this.imgBg,
      [
        ...this._tabs.map(
          ({ type, button }) => [type, button, type ? LinePage(type) : 'ShutongEquipPanelExt'] as const,
        ),
        [SHUTONG, this.sbtnShutong, LinePage(SHUTONG)],
      ],
      {
        isOpen: (type) => MayLeave(this.showType, () => this.ChangePanel(type)),
        beforeShow: () => this._rail.ShowTitle(this.showType === SHUTONG ? boyPage : this.showType),
      },
    );
    this.btnClose.OnClick(() => {
      if (MayLeave(this.showType, () => this._Hide())) this._Hide();
    });
    for (const key of pagesOf.keys()) functions.registerNewFuncOpenedCallback(this, Math.floor(key / 100), key % 100);
  }

  private _Hide = (): void => Mgr.uiMgr.HidePanel(this);

  get showType(): number {
    return this._pages.current ?? boyPage;
  }

  get showPanel(): MUIPanel | undefined {
    return this._pages.page;
  }

  get bookBoy(): ShutongEquipPanelExt | undefined {
    return this._pages.Get<ShutongEquipPanelExt>(boyPage);
  }

  IsResline = (type: number): boolean => type === this.showType;

  override OnShow(): void {
    super.OnShow();
    const open = this._ReposBtns();
    if (open.length) this.ChangePanel(open.includes(this.showType) ? this.showType : open[0]);
    else Mgr.tips.ShowNotice('没有开放功能');
  }

  /** Whoever asks for the book boy's line is shown the boy. */
  ChangePanel(type: number): void {
    this._pages.Show(type === SHUTONG ? boyPage : type);
  }

  /** His own line, from his page. */
  ShowGrowth(): void {
    this._pages.Show(SHUTONG);
  }

  // What is open

  OnNewFuncOpened(): void {
    this._ReposBtns();
  }

  OnNewFuncOpenedAndChangePanel(main?: number, sub?: number): void {
    const type = main && sub ? pagesOf.get(functions.toKey(main, sub)) : undefined;
    if (type !== undefined) this.ChangePanel(type);
  }

  _ReposBtns(): number[] {
    return this._rail.Pack(({ func }) => functions.IsFunctionOpen(...func));
  }
}
