import type { MUILabel } from '#engine/ui/base/label';
import { ScrollView } from '#engine/ui/base/scrollView';

/** Takes the place of a label, and contains it: a text that is too long for the place scrolls. */
export class LabelView extends ScrollView {
  private readonly _place: { y: number; height: number };

  constructor(private readonly _label: MUILabel) {
    super(_label.width, _label.height);
    this._place = { y: _label.y, height: _label.height };
    this.setPosition(_label.x, _label.y);
    _label.parent!.addChild(this);
    _label.removeFromParent(false);
    this.addChild(_label);
  }

  /** Call it after each new text of the label. */
  FitText(): void {
    const { _label: label, _place: place, width } = this;
    const height = label.GetTextHeight();
    label.SetUISize(width, height);
    label.setPosition(0, 0);
    // If not all fit, the last visible row is cut in half: that shows that the text scrolls.
    const cutPx = height > place.height ? height / label.GetRows() / 2 : 0;
    this.y = place.y + cutPx;
    this.SetContentSize(width, place.height - cutPx);
    this.SetInnerSize(width, height);
  }
}
