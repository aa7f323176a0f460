import type { MUIButton } from '#engine/ui/base/button';
import type { MUILabel } from '#engine/ui/base/label';
import { JXLAYOUT_RB } from '#engine/ui/base/layoutComponent';
import { UIRes } from '#engine/ui/base/uiRes';
import { Widget } from '#engine/ui/base/widget';
import { Mgr } from '#game/main/mgr';
import { BianqiangMain } from '#game/ui/strong';
import { IconOf, NameOf, Open } from './strongWays';

const [inRow, rowHeight] = [4, 128];

/** All that the player could do now to become stronger: one tap, and he is there. */
export class BianqiangMainExt extends BianqiangMain {
  private _types: readonly number[] = [];
  private _ways: readonly (readonly [button: MUIButton, words: MUILabel])[] = [];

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
    const names = [1, 2, 3, 4, 5, 6, 7, 8] as const;
    this._ways = names.map((i) => [this[`btnWay${i}`], this[`labWay${i}`]]);
    for (const [i, [button]] of this._ways.entries()) button.OnClick(() => this._Go(this._types[i]));
  }

  override OnShow(): void {
    super.OnShow();
    this.Update();
  }

  private _Go(type: number): void {
    Mgr.uiMgr.HidePanel(this);
    Open(type);
  }

  /** As high as it must be. */
  override Update(): void {
    this._types = Mgr.strong.GetTypes().slice(0, this._ways.length);
    if (!this._types.length) Mgr.uiMgr.HidePanel(this);
    const missing = Math.floor((this._ways.length - this._types.length) / inRow) * rowHeight;
    this.SetContentSize(this.initWidth, this.initHeight - missing);
    for (const part of this.children) if (part instanceof Widget) part.y = part.initY - missing;
    for (const [i, [button, words]] of this._ways.entries()) {
      const type = this._types[i];
      button.visible = words.visible = type !== undefined;
      if (type === undefined) continue;
      const icon = IconOf(type);
      button.SetImages([icon, icon, icon], null);
      words.SetString(NameOf(type));
    }
  }
}
