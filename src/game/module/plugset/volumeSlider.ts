import type { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import type { MUIPanel } from '#engine/ui/base/panel';
import type { MUIProgressBar } from '#engine/ui/base/progressBar';
import { TouchPhase } from '#engine/ui/base/widget';
import type { Touch } from '#platform/touch';

/** A pearl on its string: where the finger takes it, it is as loud. */
export class VolumeSlider {
  percent = 0;
  /** From the finger to the pearl's middle. */
  private _grip = 0;

  constructor(
    private readonly _track: MUIPanel,
    private readonly _knob: MUIImage,
    private readonly _bar: MUIProgressBar,
    private readonly _rate: MUILabel,
    private readonly _hear: { moved(percent: number): void; done(percent: number): void },
  ) {
    _rate.visible = false;
    // At both ends half of the knob lies outside of the track.
    for (const part of [_track, _knob]) {
      part.SetTouchEnabled(true);
      part.OnTouchPhase((_, phase, touch) => this._Touched(phase, touch));
    }
  }

  Show(percent: number): void {
    this.percent = Math.max(0, Math.min(100, percent));
    const { _track, _knob, _bar, _rate } = this;
    _knob.x = (_track.width * this.percent) / 100 - _knob.width / 2;
    _bar.setPercent(this.percent);
    _rate.SetString(`${Math.trunc(this.percent)}%`);
  }

  private _Touched(phase: number, touch: Touch): void {
    const { x } = this._track.toLocal(touch.x, touch.y);
    const { _knob: knob, _rate: rate, _hear: hear } = this;
    if (phase === TouchPhase.Began) {
      const middle = knob.x + knob.width / 2;
      this._grip = Math.abs(x - middle) <= knob.width / 2 ? middle - x : 0;
    }
    const isHeld = phase === TouchPhase.Began || phase === TouchPhase.Moved;
    rate.visible = isHeld;
    if (isHeld) {
      this.Show(((x + this._grip) * 100) / this._track.width);
      hear.moved(this.percent);
    } else hear.done(Math.trunc(this.percent));
  }
}
