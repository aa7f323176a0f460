import { EnumPanelType } from './panelEnums';
import { Widget } from './widget';

export class MUIProgressBar extends Widget {
  override readonly ptype = EnumPanelType.PROGRESS_BAR;
}
