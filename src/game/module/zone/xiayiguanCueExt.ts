import { JXLAYOUT_U } from '#engine/ui/base/layoutComponent';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { XiayiguanCue } from '#game/ui/zone';

const visibleMs = 2000;

/** Shows the number of the new floor in the sword trial for a moment. */
export class XiayiguanCueExt extends XiayiguanCue {
  override opensByItself = true;

  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_U;
    this.layoutCom.layoutOffy = -200;
  }

  override Init(): void {
    super.Init();
    this.SetTouchEnabled(false);
  }

  SetLayer(layer: number): void {
    this.imglabNumber.SetText(layer);
    TimerUtil.SetTimeout(this, () => Mgr.uiMgr.HidePanel(this), visibleMs);
  }
}
