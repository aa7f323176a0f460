import { JXLAYOUT_RB } from '#engine/ui/base/layoutComponent';
import { RefreshWhileVisible } from '#engine/ui/base/refreshWhileVisible';
import { Mgr } from '#game/main/mgr';
import { GuaJiCue } from '#game/ui/tips';
import { curves, ease, forever, moveBy, sequence } from '#platform/action';

const openSeconds = 5;
const swayPx = 10;

/** Counts down in the first inner demon's dungeon, and then starts auto-fight. */
export class GuaJiCueExt extends GuaJiCue {
  override opensByItself = true;

  constructor() {
    super();
    this.layoutCom.layoutType = JXLAYOUT_RB;
    this.layoutCom.layoutOffx = -365;
    this.layoutCom.layoutOffy = 130;
    this.z = -3;
  }

  override Init(): void {
    super.Init();
    this.SetSoundName(null);
    this.SetTouchEnabled(false);
  }

  override OnShow(): void {
    super.OnShow();
    const swayBy = (distancePx: number) => ease(moveBy(1, distancePx, 0), curves.sineInOut);
    this.imgCue.runAction(forever(sequence(swayBy(swayPx), swayBy(-swayPx))));
    this.labCue.CountTo(Mgr.login.GetServerTime() / 1000 + openSeconds, {
      format: (left) => `${left}秒后自动挂机`,
      done: () => {
        Mgr.uiMgr.HidePanel(this);
        Mgr.player.StartOrStopAutoFight();
      },
    });
    RefreshWhileVisible(this, () => Mgr.player.isAutoFight && Mgr.uiMgr.HidePanel(this));
  }

  override OnHide(): void {
    super.OnHide();
    this.imgCue.stopAllActions();
    this.imgCue.x = this.imgCue.initX;
  }
}
