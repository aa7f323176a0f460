import { LoadingBarFromTo, type MUIProgressBar } from '#engine/ui/base/progressBar';
import { TimerUtil } from '#engine/utils/timerUtil';
import type { SceneMonster } from '#game/base/scene/obj/sceneMonster';

/** A boss's HP are shown as several full bars, one over the other, in this many colours. */
const colorCount = 5;
const barUrl = (colorNumber: number) => `other/zhujiemian/image/xuetiao_boss_xiaoguai/${colorNumber}.png`;
/** The front bar shrinks in this many steps. */
const stepCount = 3;
const stepSeconds = 0.3;
/** The white bar behind it shrinks evenly. */
const trailSeconds = 1;
/** If the steps would be smaller than this, in percent of a bar, the bar shrinks at once. */
const minStepPercent = 2;
const fullPercent = 100;

/** The HP bar of a boss. */
export class BossBar {
  /** Full bars below the one that was shown last. */
  hpRate = 0;
  private _lastPercent = 0;
  private _timer = 0;

  constructor(
    private readonly _frontBar: MUIProgressBar,
    private readonly _trailBar: MUIProgressBar,
    private readonly _backBar: MUIProgressBar,
  ) {}

  Update({ hpRate, nCurHp, nMaxHp }: SceneMonster): void {
    if (this.hpRate - hpRate >= 1) {
      this._lastPercent = 0;
      this._frontBar.setPercent(fullPercent);
      this._trailBar.setPercent(fullPercent);
    }
    this._ShowNextBar(hpRate);
    this.hpRate = hpRate;
    this._ShrinkBars(this._lastPercent || fullPercent, nMaxHp ? (nCurHp * fullPercent) / nMaxHp : 0);
  }

  /** Shows the next bar behind the current one. */
  private _ShowNextBar(fullBarsLeft: number): void {
    const colour = (fullBarsLeft % colorCount) + 1;
    this._frontBar.ChangeRes(barUrl(colour));
    this._backBar.ChangeRes(barUrl(colour > 1 ? colour - 1 : colorCount));
    this._backBar.setPercent(fullBarsLeft > 0 ? fullPercent : 0);
  }

  private _ShrinkBars(from: number, to: number): void {
    this._lastPercent = to;
    this._trailBar.stopAllActions();
    this._trailBar.runAction(LoadingBarFromTo(trailSeconds, from, to, this._trailBar));
    const step = (from - to) / stepCount;
    this.StopShrinking();
    if (step < minStepPercent) {
      this._frontBar.setPercent(to);
      return;
    }
    let done = 1;
    this._frontBar.setPercent(from - step);
    const ShrinkByStep = () => {
      this._frontBar.setPercent(from - step * ++done);
      return done === stepCount;
    };
    this._timer = TimerUtil.TimeUpdate(ShrinkByStep, this._frontBar, stepSeconds);
  }

  StopShrinking(): void {
    if (this._timer) TimerUtil.ClearTimeUpdate(this._timer);
    this._timer = 0;
  }
}
