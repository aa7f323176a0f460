import { UIParseUtil } from '#engine/utils/uiParseUtil';
import type { Node } from '#platform/node';
import { EnumPanelType } from './panelEnums';
import { UIPicture } from './uiPicture';
import { Widget } from './widget';

/** Cells on one background. */
export class MUIGridGroup extends Widget {
  override readonly ptype = EnumPanelType.GRID_GROUP;
  private _bgImage: Node | null = null;

  override Init(): void {
    const { images } = this.jsonobj!;
    UIParseUtil.WidgetAttributes(this, this.jsonobj!);
    if (images?.[0]) {
      const picture = new UIPicture();
      picture.SetUrl(images[0]);
      this.SetBgImage(picture);
    }
    this.AddChildren();
  }

  SetBgImage(sprite: Node): void {
    this._bgImage?.destroy();
    this._bgImage = sprite;
    this.addChild(sprite, -1);
  }

  AddGridOne(_gridData: unknown): void {}
}
