import { UIParseUtil } from '#engine/utils/uiParseUtil';
import { EnumPanelType } from './panelEnums';
import { PictureWidget } from './pictureWidget';

/** A picture, or without one a group of other controls. */
export class MUIImage extends PictureWidget {
  override readonly ptype = EnumPanelType.IMAGE;

  override Init(): void {
    this.ReadImage(this.jsonobj!);
    UIParseUtil.WidgetAttributes(this, this.jsonobj!);
    this.AddChildren();
  }

  /** A new control from the same layout, with the named children as its own fields. */
  clone(): MUIImage {
    const copy = new MUIImage();
    copy.topPanel = copy;
    copy.ParseJson(this.jsonobj!);
    copy.Init();
    return copy;
  }
}
