import type { MUICheckBox } from '#engine/ui/base/checkBox';
import type { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import { JXLAYOUT_C } from '#engine/ui/base/layoutComponent';
import type { MUIPanel } from '#engine/ui/base/panel';
import { PanelClassDic } from '#engine/ui/base/panelClassDic';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { TabPages } from '#engine/ui/base/tabPages';
import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import type { RidePanelExt } from '#game/module/player/ridePanelExt';
import { ShuTongPanel } from '#game/ui/growth';
import { BtnGroupUtil as functions } from '#game/ways/btnGroupUtil';
import type { ShutongEquipPanelExt } from './shutongEquipPanelExt';

const { SHUTONG, BAOQI, JIANLING, ZHAOSHI } = EnumResline;
const { M_SHORTCUT, M_JINJIE, M_SHUTONG } = functions;
const [chosenColor, otherColor] = [0xfff8e8, 0xcdbfa5];
/** The page of the boy himself; his own growth line has another one behind it. */
const boyPage = 0;

interface Tab {
  type: number;
  button: MUICheckBox;
  words: MUILabel;
  title: MUIImage;
  func: readonly [main: number, sub: number];
  mark?: MUIImage;
}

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
  private _tabs: Tab[] = [];
  private _slots: { x: number; y: number }[] = [];

  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_C;
  }

  override Init(): void {
    super.Init();
    this.imgWarn.visible = false;
    const Make = (type: number, name: string, words: string, title: string, ...func: [number, number]): Tab => ({
      type,
      button: this[`sbtn${name}` as 'sbtnShutong'],
      words: this[`lab${words}` as 'labRide'],
      title: this[`imgTitle${title}` as 'imgTitleSt'],
      func,
    });
    this._tabs = [
      Make(boyPage, 'Shutong', 'Jiaose', 'St', M_SHORTCUT, functions.SHORT_SHUTONG),
      Make(BAOQI, 'Zuoqi', 'Ride', 'Bq', M_JINJIE, functions.JINJIE_BAOQI),
      Make(JIANLING, 'Jianling', 'Jianling', 'Jl', M_SHUTONG, functions.SHUTONG_JIANLING),
      Make(ZHAOSHI, 'Zhaoshi', 'Zhaoshi', 'Zs', M_SHUTONG, functions.SHUTONG_JIANZHAO),
    ];
    this._slots = this._tabs.map(({ button: { x, y } }) => ({ x, y }));
    const Line = (type: number) => () => {
      const page = new PanelClassDic.RidePanelExt!() as RidePanelExt;
      page.InitReslineType(type);
      return page as MUIPanel;
    };
    this._pages = new TabPages(
      this.imgBg,
      [
        ...this._tabs.map(({ type, button }) => [type, button, type ? Line(type) : 'ShutongEquipPanelExt'] as const),
        [SHUTONG, null, Line(SHUTONG)],
      ],
      { isOpen: (type) => this._MayLeave(() => this.ChangePanel(type)), turned: () => this._ShowTitle() },
    );
    this.btnClose.OnClick(() => {
      if (this._MayLeave(() => this._Hide())) this._Hide();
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
    const [first] = this._ReposBtns();
    if (first === undefined) Mgr.tips.ShowNotice('没有开放功能');
    else this.ChangePanel(this._ReposBtns().includes(this.showType) ? this.showType : first);
    this.UpdataWarn();
  }

  /** Whoever asks for the book boy's line is shown the boy. */
  ChangePanel(type: number): void {
    this._pages.Show(type === SHUTONG ? boyPage : type);
  }

  /** His own line, from his page. */
  ShowGrowth(): void {
    this._pages.Show(SHUTONG);
  }

  /** A blessing that would be lost is asked about first. */
  private _MayLeave(go: () => void): boolean {
    if (!Mgr.resline._CheckZhuFu(this.showType)) return true;
    Mgr.uiMgr.ShowPanelByType('ZhufuzhiInfoExt').SetData(this.showType, go);
    return false;
  }

  private _ShowTitle(): void {
    const shown = this.showType === SHUTONG ? boyPage : this.showType;
    for (const { type, words, title } of this._tabs) {
      words.SetColor(type === shown ? chosenColor : otherColor);
      title.visible = type === shown;
    }
  }

  // What is open

  OnNewFuncOpened(): void {
    this._ReposBtns();
  }

  OnNewFuncOpenedAndChangePanel(main?: number, sub?: number): void {
    const type = main && sub ? pagesOf.get(functions.toKey(main, sub)) : undefined;
    if (type !== undefined) this.ChangePanel(type);
  }

  /** What isn't there yet has no tab, and leaves no gap. */
  _ReposBtns(): number[] {
    const open = this._tabs.filter(({ func }) => functions.IsFunctionOpen(...func));
    for (const { button } of this._tabs) button.visible = false;
    for (const [place, { button }] of open.entries()) {
      button.visible = true;
      button.setPosition(this._slots[place].x, this._slots[place].y);
    }
    return open.map(({ type }) => type);
  }

  // Something to do

  UpdataWarn(type?: number): void {
    for (const tab of this._tabs)
      if (type === undefined || tab.type === type)
        this.SetButtonWarn(tab.button, Mgr.resline.GetMgrByType(tab.type || SHUTONG).IsEnableUp());
  }

  SetButtonWarn(button: MUICheckBox, isShown: boolean): void {
    const tab = this._tabs.find((one) => one.button === button)!;
    if (!tab.mark && !isShown) return;
    if (!tab.mark) {
      tab.mark = this.imgWarn.clone();
      button.addChild(tab.mark, 1);
    }
    tab.mark.visible = isShown;
  }
}
