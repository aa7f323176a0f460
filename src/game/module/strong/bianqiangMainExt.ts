import { JXLAYOUT_RB } from '#engine/ui/base/layoutComponent';
import { ScrollView } from '#engine/ui/base/scrollView';
import { UIRes } from '#engine/ui/base/uiRes';
import { Widget } from '#engine/ui/base/widget';
import { Mgr } from '#game/main/mgr';
import { BianqiangMain } from '#game/ui/strong';
import { ShowRows } from '#game/utils/parts';
import { BianqiangFrameExt } from './bianqiangFrameExt';

const columnWidthPx = 132;
const rowHeightPx = 128;

/** The list of improvements (变强) that the player can make now. */
export class BianqiangMainExt extends BianqiangMain {
  private _list!: ScrollView;

  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_RB;
    this.layoutCom.layoutOffx = -388;
    this.layoutCom.layoutOffy = 134;
    this.z = -1;
  }

  override Init(): void {
    super.Init();
    UIRes.LoadOtherRes('other/xingongnengkaiqi');
    this._list = new ScrollView(this.imgBg.width, this.imgBg.height);
    this.imgBg.addChild(this._list);
  }

  override OnShow(): void {
    super.OnShow();
    this.Update();
  }

  /** Shows the improvements. The window is as high as its rows need. */
  override Update(): void {
    const types = Mgr.strong.GetTypes();
    if (!types.length) Mgr.uiMgr.HidePanel(this);
    const buttonsPerRow = Math.max(1, Math.floor(this.imgBg.width / columnWidthPx));
    const maxHeight = this.imgBg.uiHeight;
    const listHeight = Math.min(maxHeight, Math.ceil(types.length / buttonsPerRow) * rowHeightPx);
    this.SetContentSize(this.initWidth, this.initHeight + listHeight - maxHeight);
    for (const part of this.children)
      if (part instanceof Widget && part !== this.imgBg) part.y = part.initY + listHeight - maxHeight;
    this._list.SetContentSize(this.imgBg.width, listHeight);
    ShowRows(this._list, BianqiangFrameExt, types, (button, type) => button.SetData(type), buttonsPerRow);
  }
}
