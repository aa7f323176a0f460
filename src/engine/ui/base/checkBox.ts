import { EnumPanelType } from './panelEnums';
import { Widget } from './widget';

export class MUICheckBox extends Widget {
  override readonly ptype = EnumPanelType.CHECKBOX;
}
