import { EnumPanelType } from './panelEnums';
import { Widget } from './widget';

export class MUIEdit extends Widget {
  override readonly ptype = EnumPanelType.EDIT;
}
