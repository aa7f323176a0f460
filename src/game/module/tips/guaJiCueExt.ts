import { JXLAYOUT_RB } from '#engine/ui/base/layoutComponent';
import { RefreshWhileVisible } from '#engine/ui/base/refreshWhileVisible';
import { Mgr } from '#game/main/mgr';
import { GuaJiCue } from '#game/ui/tips';
import { curves, ease, forever, moveBy, sequence } from '#platform/action';

const openSeconds = 5;
const swayPx = 10;
const IsAttacking = () => !!Mgr.mainPlayer?.oCtrlAutoFight?.nAutoAttackGID;

/** Hint beside the attack button that the player has to fight this monster by hand. */
export class GuaJiCueExt extends GuaJiCue {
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
      format: () => '这一战，亲手打',
      done: () => Mgr.uiMgr.HidePanel(this),
    });
    RefreshWhileVisible(this, () => (Mgr.player.isAutoFight || IsAttacking()) && Mgr.uiMgr.HidePanel(this));
  }

  override OnHide(): void {
    super.OnHide();
    this.imgCue.stopAllActions();
    this.imgCue.x = this.imgCue.initX;
  }
}
