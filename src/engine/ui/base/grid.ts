import { EnumPanelType } from './panelEnums';
import { Widget } from './widget';

export class MUIGrid extends Widget {
  override readonly ptype = EnumPanelType.GRID;
}
