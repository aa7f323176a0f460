import { GameFont } from '#engine/common/gameFont';
import { GetCCColor } from '#engine/utils/uiColor';
import { UIParseUtil } from '#engine/utils/uiParseUtil';
import { Text } from '#platform/text';
import { EnumPanelType } from './panelEnums';
import { Widget } from './widget';

export class MUILabel extends Widget {
  override readonly ptype = EnumPanelType.LABEL;
  private _text = new Text('', { font: GameFont.DEFAULT });

  override Init(): void {
    const { size, color, text, htmlText } = this.jsonobj!;
    UIParseUtil.WidgetAttributes(this, this.jsonobj!);
    this.setPosition(this.initX + 1, this.initY - 1);
    this._text.setAnchor(0, 0);
    this._text.size = size || 20;
    if (color) this._text.textColor = GetCCColor(color).rgb;
    this.addChild(this._text);
    this.SetString(htmlText || text || '');
    this.AddChildren();
  }

  SetString(text: string | number): void {
    this._text.text = String(text);
  }

  get _textWidth(): number {
    return this._text.width;
  }

  GetTextHeight(): number {
    return this._text.height;
  }

  SetFontSize(size: number): void {
    this._text.size = size;
  }

  SetColor(color: number | string, alpha?: number): void {
    const own = GetCCColor(color, alpha);
    this._text.textColor = own.rgb;
    this._text.opacity = own.alpha;
  }

  EnableOutline(color: number | string = 0, size = 1): void {
    this._text.outline = { color: GetCCColor(color).rgb, width: size };
  }
}
