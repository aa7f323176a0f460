import type { MUIButton } from '#engine/ui/base/button';
import type { MUINumberEdit } from '#engine/ui/base/numberEdit';
import { MUIPanel } from '#engine/ui/base/panel';
import { Mgr } from '#game/main/mgr';
import { JianpanMain } from '#game/ui/stall';
import type { Point } from '#platform/point';
import { winSize } from '#platform/winSize';

const clearCode = -1;

/** The keypad for number fields. It opens next to its field, and a tap anywhere else closes it. */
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
    this.btnC.OnClick(() => this.Delegate?.UpdateByKeyBord(clearCode));
    const CloseKeypad = () => Mgr.uiMgr.HidePanel(this);
    this.btnOK.OnClick(CloseKeypad);
    this.imgBg.SetTouchEnabled(true);
    this.isSwallowTouches = false;
    this.OnClick(CloseKeypad);
  }

  /** Opens the keypad for a field. */
  SetDelegate(field: MUINumberEdit): void {
    this.Delegate = field;
    MUIPanel.CallOnClose(field, () => Mgr.uiMgr.HidePanel(this));
    this.MoveTo(this._PlaceBeside(field));
  }

  /** The keypad stays beside its field when the window changes. */
  override GetLayoutPos(isDefaultMid?: boolean): Point | null {
    return this.Delegate?.running ? this._PlaceBeside(this.Delegate) : super.GetLayoutPos(isDefaultMid);
  }

  /** Below the field, or above it if there is no room. */
  private _PlaceBeside(field: MUINumberEdit): Point {
    const { imgBg } = this;
    const bottomLeft = field.toWorld(0, 0);
    const topRight = field.toWorld(field.width, field.height);
    const left = Math.max(0, Math.min((bottomLeft.x + topRight.x - imgBg.width) / 2, winSize.width - imgBg.width));
    const bottom =
      bottomLeft.y >= imgBg.height ? bottomLeft.y - imgBg.height : Math.min(topRight.y, winSize.height - imgBg.height);
    return { x: Math.round(left - imgBg.x), y: Math.round(bottom - imgBg.y) };
  }
}
