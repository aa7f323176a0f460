import type { MUILabel } from '#engine/ui/base/label';
import { ScrollView } from '#engine/ui/base/scrollView';

/** Takes the place of a label, and contains it: a text that is too long for the place scrolls. */
export class LabelView extends ScrollView {
  constructor(private readonly _label: MUILabel) {
    super(_label.width, _label.height);
    this.setPosition(_label.x, _label.y);
    _label.parent!.addChild(this);
    _label.removeFromParent(false);
    this.addChild(_label);
  }

  /** Call it after each new text of the label. */
  FitText(): void {
    const { _label: label, width } = this;
    const height = label.GetTextHeight();
    label.SetUISize(width, height);
    label.setPosition(0, 0);
    this.SetInnerSize(width, height);
  }
}
