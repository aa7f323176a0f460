import type { MUIButton } from '#engine/ui/base/button';
import { TimerUtil } from '#engine/utils/timerUtil';

const coolDownMs = 10_000;

/** The cool-down of a button that sorts a store. */
export class SortCoolDown {
  /** In milliseconds of this device's clock. */
  private _endMs = 0;

  Start(): void {
    this._endMs = TimerUtil.GetTimer() + coolDownMs;
  }

  /** Whole seconds until it may be sorted again; 0 if it may. */
  get secondsLeft(): number {
    return Math.max(0, Math.ceil((this._endMs - TimerUtil.GetTimer()) / 1000));
  }

  /** Shows the seconds left as the button's title, or the title that the layout gives it. */
  ShowOnButton(button: MUIButton): void {
    button.SetTitleText(this.secondsLeft ? `${this.secondsLeft}秒` : (button.jsonobj?.buttonText ?? ''));
  }

  get refusalText(): string {
    return `${this.secondsLeft}秒之后可以进行整理`;
  }
}
