import { LoadingBarFromTo, type MUIProgressBar } from '#engine/ui/base/progressBar';
import { TimerUtil } from '#engine/utils/timerUtil';
import type { SceneMonster } from '#game/base/scene/obj/sceneMonster';

/** A boss's lives repeat their colours after so many. */
const colours = 5;
const layerUrl = (layer: number) => `other/zhujiemian/image/xuetiao_boss_xiaoguai/${layer}.png`;
const steps = 3;
const stepTime = 0.3;
const trailTime = 1;
/** A smaller part of a life, in percent for each step, falls at once. */
const leastStep = 2;
const full = 100;

/** The lives of a boss, one over the other: the red one falls in steps before its white trail. */
export class BossBar {
  /** How many lives lay under the one that was seen last. */
  hpRate = 0;
  private _record = 0;
  private _timer = 0;

  constructor(
    private readonly _front: MUIProgressBar,
    private readonly _trail: MUIProgressBar,
    private readonly _back: MUIProgressBar,
  ) {}

  Update({ hpRate, nCurHp, nMaxHp }: SceneMonster): void {
    if (this.hpRate - hpRate >= 1) {
      this._record = 0;
      this._front.setPercent(full);
      this._trail.setPercent(full);
    }
    this._ShowLayers(hpRate);
    this.hpRate = hpRate;
    this._Fall(this._record || full, nMaxHp ? (nCurHp * full) / nMaxHp : 0);
  }

  /** Behind a life one sees the next. */
  private _ShowLayers(left: number): void {
    const colour = (left % colours) + 1;
    this._front.ChangeRes(layerUrl(colour));
    this._back.ChangeRes(layerUrl(colour > 1 ? colour - 1 : colours));
    this._back.setPercent(left > 0 ? full : 0);
  }

  private _Fall(from: number, to: number): void {
    this._record = to;
    this._trail.stopAllActions();
    this._trail.runAction(LoadingBarFromTo(trailTime, from, to, this._trail));
    const step = (from - to) / steps;
    this.Stop();
    if (step < leastStep) {
      this._front.setPercent(to);
      return;
    }
    let done = 1;
    this._front.setPercent(from - step);
    const Next = () => {
      this._front.setPercent(from - step * ++done);
      return done === steps;
    };
    this._timer = TimerUtil.TimeUpdate(Next, this._front, stepTime);
  }

  Stop(): void {
    if (this._timer) TimerUtil.ClearTimeUpdate(this._timer);
    this._timer = 0;
  }
}
