import { JXLAYOUT_RB } from '#engine/ui/base/layoutComponent';
import { RefreshWhileVisible } from '#engine/ui/base/refreshWhileVisible';
import { Mgr } from '#game/main/mgr';
import { GuaJiCue } from '#game/ui/tips';
import { curves, ease, forever, moveBy, sequence } from '#platform/action';

const patience = 5;
const sway = 10;
const IsStriking = () => !!Mgr.mainPlayer?.oCtrlAutoFight?.nAutoAttackGID;

/** Beside the sword that has been put into his hand. */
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
    const Sway = (way: number) => ease(moveBy(1, way, 0), curves.sineInOut);
    this.imgCue.runAction(forever(sequence(Sway(sway), Sway(-sway))));
    this.labCue.CountTo(Mgr.login.GetServerTime() / 1000 + patience, {
      format: () => '这一战，亲手打',
      done: () => Mgr.uiMgr.HidePanel(this),
    });
    RefreshWhileVisible(this, () => (Mgr.player.isAutoFight || IsStriking()) && Mgr.uiMgr.HidePanel(this));
  }

  override OnHide(): void {
    super.OnHide();
    this.imgCue.stopAllActions();
    this.imgCue.x = this.imgCue.initX;
  }
}
