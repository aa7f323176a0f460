import { UIParseUtil } from '#engine/utils/uiParseUtil';
import type { LayoutNode } from './layoutNode';
import { EnumPanelType } from './panelEnums';
import { UIPicture } from './uiPicture';
import { UIRes } from './uiRes';
import { Widget } from './widget';

export const LableAlign = { LEFT: 0, CENTER: 1, RIGHT: 2 } as const;

/** Accepted by `SetString`, but without effect: numbers aren't animated. */
export const LableEffect = { UP: 1, DOWN: 2 } as const;

/** Characters that no file can be named after. */
const fileNames: Record<string, string> = { '+': 'add', ':': 'maohao' };

/** A short text, mostly a number, with a picture for each character. */
export class MUIImageLabel extends Widget {
  override readonly ptype = EnumPanelType.IMAGE_LABEL;
  text: string | number = '';
  _align: number = LableAlign.LEFT;
  _scale = 1;
  _urlroot = '';
  _ext = '';
  _sprites: UIPicture[] = [];
  _actionStyle: number | null = null;
  private _imagesWidth = 0;
  private _imagesHeight = 0;
  private _isBuilding = false;
  /** A number that is longer than its room is drawn smaller. */
  private _shrinksToFit = false;

  override Init(): void {
    if (this.jsonobj) this._Read(this.jsonobj);
    this.AddChildren();
  }

  private _Read(json: LayoutNode): void {
    UIParseUtil.WidgetAttributes(this, json);
    this.SetAlign(json.align ?? LableAlign.LEFT);
    this._shrinksToFit = Boolean(json.fits);
    const sample = json.images?.[0];
    if (!sample) return;
    this.SetImageUrl(sample);
    this.SetString(json.text ?? '');
  }

  /** Takes effect with the next text, as the scale does. */
  SetAlign(align: number): void {
    this._align = align;
  }

  SetScale(scale: number): void {
    this._scale = scale;
  }

  /** Sets the folder of the digits by the url of any picture in it. The current text is drawn with them at once. */
  SetImageUrl(url: string | null | undefined): void {
    const end = (url ?? '').lastIndexOf('/') + 1;
    const dot = url?.lastIndexOf('.') ?? -1;
    this._urlroot = url?.slice(0, end) ?? '';
    this._ext = end && dot >= end ? url!.slice(dot) : '';
    if (this._sprites.length) this._setNumberImage();
  }

  SetString(text: string | number, style: number | null = null): void {
    if (text === this.text) return;
    this._actionStyle = style;
    this.text = text;
    this._setNumberImage();
  }

  SetText(text: string | number): void {
    this.SetString(text);
  }

  private _setNumberImage(): void {
    if (this.destroyed) return;
    const { _sprites, _urlroot, _ext } = this;
    let count = 0;
    this._isBuilding = true;
    for (const letter of String(this.text)) {
      const sprite = _sprites[count] ?? this._AddSprite();
      count++;
      const url = `${_urlroot}${fileNames[letter] ?? letter}${_ext}`;
      sprite.SetUrl(url, null, ({ width, height }) => {
        sprite.setContentSize(width, height);
        if (this._isBuilding) return;
        sprite.visible = true;
        this._relayout();
      });
      // Without its picture, the sprite must not go on showing its previous digit.
      sprite.visible = UIRes.GetResByUrl(url) !== null;
    }
    for (let i = count; i < _sprites.length; i++) {
      _sprites[i].SetUrl('');
      _sprites[i].visible = false;
    }
    this._isBuilding = false;
    this._relayout();
  }

  private _AddSprite(): UIPicture {
    const sprite = new UIPicture();
    this._sprites.push(sprite);
    this.addChild(sprite);
    return sprite;
  }

  private _relayout(): void {
    const { _sprites, _scale, _align, uiWidth } = this;
    let width = 0;
    let height = 0;
    for (const sprite of _sprites) {
      if (!sprite.visible) continue;
      width += sprite.width * _scale;
      height = Math.max(height, sprite.height * _scale);
    }
    // An empty text leaves the size as it was.
    if (!width) return;
    const scale = this._shrinksToFit ? _scale * Math.min(1, uiWidth / width) : _scale;
    width *= scale / _scale;
    let x = 0;
    if (_align === LableAlign.RIGHT) x = uiWidth - width;
    else if (_align !== LableAlign.LEFT) x = (uiWidth - width) / 2;
    for (const sprite of _sprites) {
      if (!sprite.visible) continue;
      sprite.setScale(scale);
      sprite.setPosition(x, (height - sprite.height * scale) / 2);
      x += sprite.width * scale;
    }
    this._imagesWidth = width;
    this._imagesHeight = height;
  }

  /** The width of the pictures, if there are any. */
  override get width(): number {
    return this._imagesWidth || super.width;
  }

  override set width(width: number) {
    super.width = width;
  }

  override get height(): number {
    return this._imagesHeight || super.height;
  }

  override set height(height: number) {
    super.height = height;
  }
}
