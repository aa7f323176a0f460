import { EnumPanelType } from './panelEnums';
import { Widget } from './widget';

export class MUISlider extends Widget {
  override readonly ptype = EnumPanelType.SLIDER;
}
