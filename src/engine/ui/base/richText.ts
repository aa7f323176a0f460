import { GameFont } from '#engine/common/gameFont';
import { type MarkupItem, type MarkupText, MUIRichType, ReadMarkup } from '#engine/common/markup';
import { type CCColor, GetCCColor } from '#engine/utils/uiColor';
import { events, frameEvents } from '#platform/events';
import type { Node } from '#platform/node';
import { LabelRender } from './labelRender';
import { Widget } from './widget';

export type OpenUrlCallback = (href: string, richText: MUIRichText) => void;
/** Returns a new node each time. The rich text destroys it when its text changes. */
export type CustomNodeCallback = (key: string | null, richText: MUIRichText) => Node | null | undefined;
export type ParseTextCallback = (items: MarkupItem[], richText: MUIRichText) => MarkupItem[];

interface Row {
  width: number;
  height: number;
  nodes: Node[];
}

/**
 * Text with links to tap and pictures between its words, such as a line of the chat. Changes show with the next frame,
 * or at once after `UpdateView`.
 */
export class MUIRichText extends Widget {
  _color: CCColor = { rgb: 0xffffff, alpha: 255 };
  _fontSize = 22;
  _fontName: string = GameFont.DEFAULT;
  _text = '';
  _parsedText: MarkupItem[] = [];
  /** The widest that a row may be; 0 for any width. */
  _width = 0;
  _height = 0;
  /** Only measures texts, and adds no nodes. */
  isMeasureOnly = false;
  /** Height of every row; 0 for that of its content. */
  _fixedHeight = 0;
  _hyperlinkBreakLine = false;
  _dirtyText = false;
  _dirty = false;
  rowConfig: Row[] = [];
  _textWidth = 0;
  _textHeight = 0;
  private _userData: unknown;
  private _openUrl: OpenUrlCallback | null = null;
  private _customNode: CustomNodeCallback | null = null;
  private _parseText: ParseTextCallback | null = null;
  private _cancelUpdate: (() => void) | null = null;

  /** Text with markup, where "<br>" alone breaks a row. */
  SetString(text: string | number): void {
    this._text = String(text);
    this._dirtyText = true;
    this._ScheduleUpdate();
  }

  GetString(): string {
    return this._text;
  }

  SetColor(color: CCColor | number | string): void {
    const { rgb, alpha } = typeof color === 'object' ? color : GetCCColor(color);
    if (rgb === this._color.rgb && alpha === this._color.alpha) return;
    this._color = { rgb, alpha };
    this._SetDirty();
  }

  GetColor(): CCColor {
    return this._color;
  }

  SetFontSize(size: number): void {
    if (size === this._fontSize) return;
    this._fontSize = size;
    this._SetDirty();
  }

  GetFontSize(): number {
    return this._fontSize;
  }

  SetFontName(name: string): void {
    if (name === this._fontName) return;
    this._fontName = name;
    this._SetDirty();
  }

  GetFontName(): string {
    return this._fontName;
  }

  /** All rows are that high from now on. */
  SetFixedHeight(height: number): void {
    if (!height || height === this._fixedHeight) return;
    this._fixedHeight = height;
    this._SetDirty();
  }

  /** Takes effect with the next text or style. */
  SetDimensions(width: number, height = 0): void {
    if (width) this._width = width;
    if (height) this._height = height;
  }

  /** Links that don't fit into the rest of a row begin the next one, instead of being broken. */
  SetHyperlinkBreakLine(keepsLinksWhole: boolean): void {
    if (!keepsLinksWhole || this._hyperlinkBreakLine) return;
    this._hyperlinkBreakLine = true;
    this._SetDirty();
  }

  GetHyperlinkBreakLine(): boolean {
    return this._hyperlinkBreakLine;
  }

  /** Called with a link's target when it is tapped. */
  SetOpenUrlCallback(callback: OpenUrlCallback, target: object): void {
    this._openUrl = callback.bind(target);
  }

  SetCustomNodeCallback(callback: CustomNodeCallback, target: object): void {
    this._customNode = callback.bind(target);
  }

  /** Called with the parsed text, which it may change before it is laid out. */
  SetParseTextCallback(callback: ParseTextCallback, target: object): void {
    this._parseText = callback.bind(target);
  }

  SetUserData(data: unknown): void {
    this._userData = data;
  }

  GetUserData(): unknown {
    return this._userData;
  }

  private _SetDirty(): void {
    this._dirty = true;
    this._ScheduleUpdate();
  }

  /** Listens only while there is something to do: a chat has hundreds of these. */
  private _ScheduleUpdate(): void {
    this._cancelUpdate ??= events.on(frameEvents.afterUpdate, () => this.UpdateView(), this);
  }

  UpdateView(): void {
    this._cancelUpdate?.();
    this._cancelUpdate = null;
    if (this.destroyed || !(this._dirtyText || this._dirty)) return;
    if (this._dirtyText) this._ParseText();
    this._dirtyText = this._dirty = false;
    this._RenderThis();
  }

  private _ParseText(): void {
    const items = ReadMarkup(this._text);
    this._parsedText = this._parseText?.(items, this) ?? items;
  }

  private _RenderThis(): void {
    this._Clear();
    this._AddRow();
    for (const item of this._parsedText)
      if (item.type === MUIRichType.TEXT) this._AddText(item);
      else if (item.type === MUIRichType.CUSTOM) this._AddCustom(item.key);
      else this._AddRow();
    this._SortText();
  }

  private _Clear(): void {
    for (const { nodes } of this.rowConfig)
      for (const node of nodes)
        if (node instanceof LabelRender) {
          if (!this.isMeasureOnly) node.removeFromParent();
          LabelRender.Delete(node);
        } else node.destroy();
    this.rowConfig = [];
  }

  private _AddRow(): Row {
    const row: Row = { width: 0, height: 0, nodes: [] };
    this.rowConfig.push(row);
    return row;
  }

  private _AddNode(node: Node): void {
    const row = this.rowConfig.at(-1)!;
    row.nodes.push(node);
    row.width += node.width * node.scaleX;
    row.height = Math.max(row.height, node.height * node.scaleY);
    if (!this.isMeasureOnly) this.addChild(node);
  }

  private _AddText(item: MarkupText): void {
    const { _width, _hyperlinkBreakLine } = this;
    let row = this.rowConfig.at(-1)!;
    let rest = item.content;
    let run = this._CreateRun(item, rest);
    while (_width > 0 && rest && row.width + run.width > _width) {
      if (item.hyperlink !== null && _hyperlinkBreakLine && row.nodes.length) {
        row = this._AddRow();
        continue;
      }
      const fitting = LabelRender.FittingLength(rest, _width - row.width, run.font, run.size, !row.width);
      run.SetText(rest.slice(0, fitting));
      this._AddNode(run);
      rest = rest.slice(fitting);
      // Spaces at the end of a row need no room.
      if (rest && !rest.trim()) return;
      row = this._AddRow();
      run = this._CreateRun(item, rest);
    }
    this._AddNode(run);
  }

  private _CreateRun({ font, underline, hyperlink }: MarkupText, text: string): LabelRender {
    const run = LabelRender.Create();
    run.SetColor(font?.color == null ? this._color : GetCCColor(font.color));
    run.SetFontName(font?.face ?? this._fontName);
    run.SetFontSize(font?.size ?? this._fontSize);
    run.SetText(text);
    run.SetUnderLine(underline);
    if (hyperlink !== null)
      run.onTouch({
        swallow: true,
        began: ({ x, y }) => run.containsWorldPoint(x, y),
        ended: ({ x, y }) => {
          if (run.containsWorldPoint(x, y)) this._openUrl?.(hyperlink, this);
        },
      });
    return run;
  }

  private _AddCustom(key: string | null): void {
    const node = this._customNode?.(key, this);
    if (!node) return;
    const row = this.rowConfig.at(-1)!;
    if (this._width > 0 && row.nodes.length && row.width + node.width * node.scaleX > this._width) this._AddRow();
    node.setAnchor(0, 1);
    this._AddNode(node);
  }

  /** Places all nodes, each in the middle of its row's height. */
  private _SortText(): void {
    const { rowConfig, _fixedHeight } = this;
    this._textWidth = 0;
    this._textHeight = 0;
    for (const row of rowConfig) {
      row.height = _fixedHeight || row.height;
      this._textWidth = Math.max(this._textWidth, row.width);
      this._textHeight += row.height;
    }
    let top = this._textHeight;
    for (const { height, nodes } of rowConfig) {
      let x = 0;
      for (const node of nodes) {
        node.setPosition(x, top - (height - node.height * node.scaleY) / 2);
        x += node.width * node.scaleX;
      }
      top -= height;
    }
    this.SetContentSize(this._textWidth, this._textHeight);
  }
}
