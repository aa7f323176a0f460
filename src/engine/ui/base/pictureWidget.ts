import type { LayoutNode, SliceRect } from './layoutNode';
import { UIPicture } from './uiPicture';
import { Widget } from './widget';

/** Below all children from the layout. */
const pictureZ = -100;

/** A control with a picture that fills it, under its children. */
export class PictureWidget extends Widget {
  picture: UIPicture | null = null;

  /** The picture fills the control, or with `isOwnSize` the control takes the picture's size. */
  SetImage(url: string, rect?: SliceRect | null, isOwnSize = false, shown?: () => void): void {
    if (!this.picture) {
      this.picture = new UIPicture();
      this.picture.setContentSize(this.width, this.height);
      this.addChild(this.picture, pictureZ);
    }
    this.picture.SetUrl(url, rect, ({ width, height }) => {
      if (isOwnSize) this.SetContentSize(width, height);
      shown?.();
    });
  }

  /** The layout keys that panels, pictures and bars share. */
  protected ReadImage({ images, backgroundType, Scale9Enable, backgroundRect, Size }: LayoutNode): void {
    if (backgroundType === -1 || !images?.[0]) return;
    this.SetImage(images[0], Scale9Enable && backgroundRect ? backgroundRect : null, !Size);
  }

  override setContentSize(width: number, height: number): void {
    super.setContentSize(width, height);
    this.picture?.setContentSize(width, height);
  }

  override get gray(): boolean {
    return this.picture?.gray ?? false;
  }

  override set gray(isGray: boolean) {
    if (this.picture) this.picture.gray = isGray;
  }
}
