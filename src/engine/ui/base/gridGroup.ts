import { EnumPanelType } from './panelEnums';
import { Widget } from './widget';

export class MUIGridGroup extends Widget {
  override readonly ptype = EnumPanelType.GRID_GROUP;
}
