import type { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import type { MUIPanel } from '#engine/ui/base/panel';
import type { MUIProgressBar } from '#engine/ui/base/progressBar';
import { TouchPhase } from '#engine/ui/base/widget';
import type { Touch } from '#platform/touch';

/** A slider for a volume from 0 to 100 percent. */
export class VolumeSlider {
  percent = 0;
  /** Distance from the finger to the middle of the knob, so that the knob doesn't jump when it is touched. */
  private _gripOffsetPx = 0;

  constructor(
    private readonly _track: MUIPanel,
    private readonly _knob: MUIImage,
    private readonly _bar: MUIProgressBar,
    private readonly _percentLabel: MUILabel,
    private readonly _callbacks: { onMoved(percent: number): void; onReleased(percent: number): void },
  ) {
    _percentLabel.visible = false;
    // The track isn't enough: at both ends half of the knob lies outside it.
    for (const part of [_track, _knob]) {
      part.SetTouchEnabled(true);
      part.OnTouchPhase((_, phase, touch) => this._OnTouch(phase, touch));
    }
  }

  Show(percent: number): void {
    // Rounded, because pixels don't give back the exact percentage that they were computed from.
    this.percent = Math.max(0, Math.min(100, Number(percent.toFixed(6))));
    const { _track, _knob, _bar, _percentLabel } = this;
    _knob.x = (_track.width * this.percent) / 100 - _knob.width / 2;
    _bar.setPercent(this.percent);
    _percentLabel.SetString(`${Math.trunc(this.percent)}%`);
  }

  private _OnTouch(phase: number, touch: Touch): void {
    const { x } = this._track.toLocal(touch.x, touch.y);
    const { _knob: knob, _percentLabel: percentLabel, _callbacks: callbacks } = this;
    if (phase === TouchPhase.Began) {
      const knobMiddle = knob.x + knob.width / 2;
      this._gripOffsetPx = Math.abs(x - knobMiddle) <= knob.width / 2 ? knobMiddle - x : 0;
    }
    const isDragging = phase === TouchPhase.Began || phase === TouchPhase.Moved;
    percentLabel.visible = isDragging;
    if (isDragging) {
      this.Show(((x + this._gripOffsetPx) * 100) / this._track.width);
      callbacks.onMoved(this.percent);
    } else callbacks.onReleased(Math.trunc(this.percent));
  }
}
