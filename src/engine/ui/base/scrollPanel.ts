import { EnumPanelType } from './panelEnums';
import { Widget } from './widget';

export class MUIScrollPanel extends Widget {
  override readonly ptype = EnumPanelType.SCROLL_PANEL;
}
