import { Node } from '#platform/node';
import type { Size } from '#platform/point';
import type { SliceRect } from './layoutNode';
import { UIPicture } from './uiPicture';

/** One frame of an atlas on a plain node: the state of a check box, the frame of a cell, an icon. */
export class MUIBackgroundImage extends Node {
  uiWidth = 0;
  uiHeight = 0;
  _url = '';
  private _scale9Enabled = false;
  private _imageRenderer: UIPicture | null = null;

  /** Another picture is as grey as the last one. */
  SetData(url: string, scale9Enabled = false, data: SliceRect | null = null): void {
    const isGray = this._imageRenderer?.gray ?? false;
    this._imageRenderer?.destroy();
    this._url = url;
    this._scale9Enabled = scale9Enabled;
    this._imageRenderer = new UIPicture();
    this._imageRenderer.gray = isGray;
    this._imageRenderer.SetUrl(url, scale9Enabled ? (data ?? {}) : null);
    this.addChild(this._imageRenderer);
  }

  /** A plain picture is scaled, and the node keeps the picture's own size; a sliced one takes the size. */
  SetSize({ width, height }: Size): void {
    const picture = this._imageRenderer;
    if (!picture) return;
    if (this._scale9Enabled) picture.setContentSize(width, height);
    else if (picture.frame) picture.setScale(width / picture.frame.width, height / picture.frame.height);
    this.setContentSize(picture.width, picture.height);
    this.uiWidth = picture.width;
    this.uiHeight = picture.height;
  }

  /** Another picture, from now on drawn around the node's origin. */
  UpdateData(url: string): void {
    const picture = this._imageRenderer;
    if (!picture) {
      this.SetData(url);
      return;
    }
    this._url = url;
    picture.setAnchor(0.5, 0.5);
    picture.SetUrl(url, null, (frame) => picture.setContentSize(frame.width, frame.height));
    if (!picture.parent) this.addChild(picture);
  }
}
