import { JXLAYOUT_RB } from '#engine/ui/base/layoutComponent';
import { ScrollView } from '#engine/ui/base/scrollView';
import { UIRes } from '#engine/ui/base/uiRes';
import { Widget } from '#engine/ui/base/widget';
import { Mgr } from '#game/main/mgr';
import { BianqiangMain } from '#game/ui/strong';
import { Rows } from '#game/utils/parts';
import { BianqiangFrameExt } from './bianqiangFrameExt';

const [inRow, rowHeight] = [4, 128];

/** All that the player could do now to become stronger. */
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

  /** As high as it must be. */
  override Update(): void {
    const types = Mgr.strong.GetTypes();
    if (!types.length) Mgr.uiMgr.HidePanel(this);
    const most = this.imgBg.uiHeight;
    const height = Math.min(most, Math.ceil(types.length / inRow) * rowHeight);
    this.SetContentSize(this.initWidth, this.initHeight + height - most);
    for (const part of this.children)
      if (part instanceof Widget && part !== this.imgBg) part.y = part.initY + height - most;
    this._list.SetContentSize(this.imgBg.width, height);
    Rows(this._list, BianqiangFrameExt, types, (way, type) => way.SetData(type), inRow);
  }
}
