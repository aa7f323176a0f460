import { GameFont } from '#engine/common/gameFont';
import { type CCColor, GetCCColor } from '#engine/utils/uiColor';
import { UIParseUtil } from '#engine/utils/uiParseUtil';
import { Text } from '#platform/text';
import { UIHooks } from './uiHooks';
import { Widget } from './widget';

/** Is called after each change of a number field, and may set another number. */
export interface NumberEditOwner {
  editBoxTextChanged(): void;
}

const clearKey = -1;

/** The whole number that a text begins with. */
const LeadingInteger = (text: string | number): number => Number.parseInt(String(text), 10) || 0;

/** A number field: a tap opens the game's own keypad. Screens put it in the place of a label, made from its node. */
export class MUINumberEdit extends Widget {
  placeHolder: string | number = 0;
  fontColor: CCColor = GetCCColor(0xffffff);
  placeholderColor: CCColor = this.fontColor;
  delegate: NumberEditOwner | null = null;
  /** The next digit replaces the number. */
  isFirst = false;
  private _text = new Text('', { font: GameFont.DEFAULT });

  override Init(): void {
    this._text.size = this.jsonobj?.size || 20;
    this.fontColor = this.placeholderColor = GetCCColor(this.jsonobj?.color || 0xffffff);
    this._ApplyColor(this.fontColor);
    this.addChild(this._text);
    if (this.jsonobj) UIParseUtil.WidgetAttributes(this, this.jsonobj);
    this.OnClick(() => {
      this.isFirst = true;
      UIHooks.ShowKeypad(this);
    });
  }

  override setContentSize(width: number, height: number): void {
    super.setContentSize(width, height);
    this._text.setPosition(width / 2, height / 2);
  }

  private _ApplyColor({ rgb, alpha }: CCColor): void {
    this._text.textColor = rgb;
    this._text.opacity = alpha;
  }

  /** A key of the keypad: its digit, or -1 to clear. */
  UpdateByKeyBord(key: number): void {
    const isClear = key === clearKey;
    const previous = this.isFirst || isClear ? 0 : LeadingInteger(this.string);
    const value = isClear ? 0 : previous * 10 + key;
    // The placeholder is shown now, and the next digit must not be appended to it.
    this.isFirst = value === 0;
    if (Number.isSafeInteger(value)) this.setString(value);
  }

  /** Nothing, and the number 0, show as the placeholder. */
  setString(value: string | number): void {
    const isEmpty = value === '' || value === 0;
    this._ApplyColor(isEmpty ? this.placeholderColor : this.fontColor);
    this._text.text = String(isEmpty ? this.placeHolder : value);
    this.delegate?.editBoxTextChanged();
  }

  /** What is shown, placeholder included. */
  getString(): string {
    return this._text.text;
  }

  get string(): string {
    return this._text.text;
  }

  setPlaceHolder(placeHolder: string | number): void {
    this.placeHolder = placeHolder;
    if (!this.string) this.setString('');
  }

  /** Takes effect when the placeholder is shown next. */
  setPlaceholderFontColor(color: CCColor | number | string): void {
    this.placeholderColor = typeof color === 'object' ? color : GetCCColor(color);
  }

  setDelegate(owner: NumberEditOwner | null): void {
    this.delegate = owner;
  }
}
