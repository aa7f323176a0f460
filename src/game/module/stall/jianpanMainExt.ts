import type { MUIButton } from '#engine/ui/base/button';
import type { MUINumberEdit } from '#engine/ui/base/numberEdit';
import { MUIPanel } from '#engine/ui/base/panel';
import { Mgr } from '#game/main/mgr';
import { JianpanMain } from '#game/ui/stall';
import type { Node } from '#platform/node';
import { winSize } from '#platform/winSize';

const clearKey = -1;

/** Opened by a number field, right beneath it. The screen reaches beyond the window's edges: a tap anywhere else ends it. */
export class JianpanMainExt extends JianpanMain {
  menuList: MUIButton[] = [];
  Delegate: MUINumberEdit | null = null;

  override get backControl() {
    return this.btnOK;
  }

  override Init(): void {
    super.Init();
    this.menuList = Array.from({ length: 10 }, (_, digit) => this[`btn${digit}` as 'btn0']);
    this.menuList.forEach((key, digit) => {
      key.OnClick(() => this.Delegate?.UpdateByKeyBord(digit));
    });
    this.btnC.OnClick(() => this.Delegate?.UpdateByKeyBord(clearKey));
    const Hide = () => Mgr.uiMgr.HidePanel(this);
    this.btnOK.OnClick(Hide);
    this.imgBg.SetTouchEnabled(true);
    this.isSwallowTouches = false;
    this.OnClick(Hide);
  }

  /** Whether the number stands in that window: he looks at both as at one. */
  IsOf(window: Node): boolean {
    let at: Node | null = this.Delegate;
    while (at && at !== window) at = at.parent;
    return !!at && Mgr.uiMgr.IsPanelShow(this);
  }

  /** Keys go to that field from now on. Where it has no room beneath, the keypad stands above it. */
  SetDelegate(field: MUINumberEdit): void {
    this.Delegate = field;
    MUIPanel.CallOnClose(field, () => Mgr.uiMgr.HidePanel(this));
    const { imgBg } = this;
    const foot = field.toWorld(0, 0);
    const head = field.toWorld(field.width, field.height);
    const left = Math.max(0, Math.min((foot.x + head.x - imgBg.width) / 2, winSize.width - imgBg.width));
    const bottom = foot.y >= imgBg.height ? foot.y - imgBg.height : Math.min(head.y, winSize.height - imgBg.height);
    this.setPosition(Math.round(left - imgBg.x), Math.round(bottom - imgBg.y));
  }
}
