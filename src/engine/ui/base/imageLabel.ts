import { EnumPanelType } from './panelEnums';
import { Widget } from './widget';

export class MUIImageLabel extends Widget {
  override readonly ptype = EnumPanelType.IMAGE_LABEL;
}
