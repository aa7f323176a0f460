import { UIParseUtil } from '#engine/utils/uiParseUtil';
import { log } from '#platform/log';
import { EnumPanelType } from './panelEnums';
import { ScrollView } from './scrollView';

/** The scrolling area of a layout; often only the place where a screen puts its list. */
export class MUIScrollPanel extends ScrollView {
  override readonly ptype = EnumPanelType.SCROLL_PANEL;

  override Init(): void {
    UIParseUtil.WidgetAttributes(this, this.jsonobj!);
    this.SetInnerSize(this.width, this.height);
    this.AddChildren();
    this.FitContent();
  }

  override AddChildren(): void {
    log('scrollpanel  AddChildren');
    super.AddChildren();
  }
}
