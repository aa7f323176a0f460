import { TimerUtil } from '#engine/utils/timerUtil';

const pause = 10_000;

/** Who has tidied up waits before he does it again. */
export class Tidying {
  /** On this device's clock. */
  private _end = 0;

  Begin(): void {
    this._end = TimerUtil.GetTimer() + pause;
  }

  /** Whole seconds; 0 when one may. */
  get secondsLeft(): number {
    return Math.max(0, Math.ceil((this._end - TimerUtil.GetTimer()) / 1000));
  }

  /** What it says on the button meanwhile. */
  Title(words: string): string {
    return this.secondsLeft ? `${this.secondsLeft}秒` : words;
  }

  get refusal(): string {
    return `${this.secondsLeft}秒之后可以进行整理`;
  }
}
