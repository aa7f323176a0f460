import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { HuSongAliveTime } from '#game/ui/escort';
import { ClockwiseWipe } from '#game/utils/clockwiseWipe';
import { progress } from '#platform/action';

const ringUrl = 'other/husong/image/fuhuotiao.png';

/** Counts down to the revival, with a ring that closes. */
export class HuSongAliveTimeExt extends HuSongAliveTime {
  override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
  override opensByItself = true;
  private readonly _ring = new ClockwiseWipe(ringUrl);
  private _timerId = 0;

  override Init(): void {
    super.Init();
    const { img1, _ring: ring } = this;
    ring.setPosition(img1.x + img1.width / 2, img1.y + img1.height / 2);
    ring.flipX = true;
    this.addChild(ring);
  }

  SetTime(seconds: number): void {
    this._StopTimer();
    this.imgNum.SetString(seconds);
    this._ring.runAction(progress(seconds, (share) => this._ring.SetPercentage(100 * share)));
    this._timerId = TimerUtil.CountDown(this._OnTimer, this, seconds);
  }

  private _OnTimer(secondsLeft: number): void {
    if (secondsLeft > 0) this.imgNum.SetString(secondsLeft);
    else Mgr.uiMgr.HidePanel(this);
  }

  override OnHide(): void {
    super.OnHide();
    this._StopTimer();
  }

  private _StopTimer(): void {
    this._ring.stopAllActions();
    TimerUtil.ClearTimeUpdate(this._timerId);
    this._timerId = 0;
  }
}
