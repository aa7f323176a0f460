/*
 * Builds a slider out of a layout's attributes and translates between the place of its cursor and
 * a fraction. Init makes the parts, UpdatePanel lays them out, and ResizeBar works out the range
 * in _barMoveRect, on which dragging and all the fraction methods rely. Dragging the cursor
 * dispatches signalCursor, while setting a fraction or a length from code doesn't, so a listener
 * can set them without being called again. The end buttons only dispatch their signals; moving the
 * cursor in answer is left to the listeners.
 */
import { Signal } from '#engine/common/signal';
import type { MouseEvents } from '#engine/utils/componentUtil';
import { UIParseUtil } from '#engine/utils/uiParseUtil';
import type { Touch } from '#platform/touch';
import { MUIButton } from './button';
import { MUIImage } from './image';
import type { LayoutNode } from './layoutNode';
import { EnumPanelType } from './panelEnums';
import { UIRes } from './uiRes';
import { TouchPhase, type TouchPhaseType, Widget } from './widget';

/** "HSlider" is vertical, "WSlider" horizontal. */
export const H_SLIDER = 'HSlider';
export const W_SLIDER = 'WSlider';

/**
 * The cursor has this length until SetBarLengthPer gives it another.
 */
const defaultCursorLength = 100;
/**
 * Null, undefined and NaN become 0, and 1.5 becomes 1.
 */
const toFraction = (fraction: number | null | undefined) => Math.max(0, Math.min(1, fraction || 0));

/**
 * Passes each touch phase on to the slider, after the button has handled it itself.
 */
class Cursor extends MUIButton {
  onDrag: ((phase: TouchPhaseType, touch: Touch) => void) | null = null;

  override TouchCallback(phase: TouchPhaseType, touch: Touch): void {
    super.TouchCallback(phase, touch);
    this.onDrag?.(phase, touch);
  }
}

/** A track with a button at each end and a cursor to drag. Fractions count from the top, or from the right. */
export class MUISlider extends Widget {
  override readonly ptype = EnumPanelType.SLIDER;
  _type = H_SLIDER;
  _btnUp!: MUIButton;
  _btnDown!: MUIButton;
  _btnBar!: MUIButton;
  _btnBarImg!: MUIImage;
  _bgImg!: MUIImage;
  /** Where the cursor can be: from `y` to `height` in a vertical slider, from `x` to `width` in a horizontal one. */
  _barMoveRect = { x: 0, y: 0, width: 0, height: 0 };
  /**
   * The least length that SetBarLengthPer gives the cursor, along the track in either direction.
   */
  _minHBarLen = 0;
  /** The cursor is longer than was asked for. */
  isBarLenLimited = false;
  signalBtnUp = new Signal();
  signalBtnDown = new Signal();
  signalCursor = new Signal();
  /** Distance from the finger to the cursor's position while dragging. */
  private _dragOffset = 0;

  override Init(): void {
    const json = this.jsonobj!;
    UIParseUtil.WidgetAttributes(this, json);
    this._type = json.type;
    const { btn1UpImage, btn2UpImage, cursorUpImages, cursorUpS9Enable, cursorUpRect, cursorUpbtn, images } = json;
    const bar = new Cursor();
    bar.onDrag = (phase, touch) => this._Drag(phase, touch);
    // The slice is passed on only when the layout enables it; otherwise the button gets neither
    // key.
    const slice = cursorUpS9Enable ? { upTypeS9Enable: true, upTypeRect: cursorUpRect } : {};
    this._bgImg = this._AddPart(new MUIImage(), { images });
    this._btnUp = this._AddPart(new MUIButton(), { upImages: [btn1UpImage] });
    this._btnDown = this._AddPart(new MUIButton(), { upImages: [btn2UpImage] });
    this._btnBar = this._AddPart(bar, { upImages: cursorUpImages, ...slice });
    // A child of the cursor, so it moves along with it. Without a picture in the layout it is
    // still made, since ResizeBar places it.
    this._btnBarImg = this._AddPart(new MUIImage(), { images: cursorUpbtn ? [cursorUpbtn] : [] }, bar);
    this._DispatchOnClick(this._btnUp, this.signalBtnUp);
    this._DispatchOnClick(this._btnDown, this.signalBtnDown);
    // Needs all five parts, as it reads their sizes.
    this.UpdatePanel();
    // Parts have their pictures' sizes, which may come later.
    for (const url of [images?.[0], btn1UpImage, btn2UpImage, cursorUpImages?.[0]])
      if (url && !UIRes.GetResByUrl(url)) UIRes.ApplyWhenLoaded(url, this, () => this.UpdatePanel());
    this.AddChildren();
  }

  /**
   * Makes a part from a small layout node of its own: ParseJson takes the keys first, then Init
   * builds from them.
   */
  private _AddPart<Part extends Widget>(part: Part, keys: Partial<LayoutNode>, parent: Widget = this): Part {
    part.ParseJson({ type: '', id: 'sliderbtn', ...keys });
    part.Init();
    parent.addChild(part);
    return part;
  }

  private _DispatchOnClick(button: MUIButton, signal: Signal): void {
    (button as unknown as MouseEvents).AddClickEventListener(() => signal.Dispatch(), this);
  }

  private get _isVertical(): boolean {
    // Any type other than H_SLIDER is laid out as horizontal.
    return this._type === H_SLIDER;
  }

  /** The lowest and the highest place of the cursor, and its length. */
  private get _cursorRange(): { low: number; high: number; length: number } {
    const { x, y, width, height } = this._barMoveRect;
    return this._isVertical
      ? { low: y, high: height, length: this._btnBar.height }
      : { low: x, high: width, length: this._btnBar.width };
  }

  private get _cursorPosition(): number {
    return this._isVertical ? this._btnBar.y : this._btnBar.x;
  }

  private set _cursorPosition(place: number) {
    if (this._isVertical) this._btnBar.y = place;
    else this._btnBar.x = place;
  }

  /**
   * Ends in ResizeBar, so the cursor gets its default length and goes back to its start. A length
   * or fraction has to be set after this.
   */
  UpdatePanel(): void {
    const { _btnUp: up, _btnDown: down, _btnBar: bar, _bgImg: track, width, height } = this;
    if (this._isVertical) {
      up.setPosition(0, height - down.height);
      track.SetContentSize(track.width, height);
      // Must come before ResizeBar, which reads the slider's own height for the range.
      this.SetContentSize(track.width, height);
      this.ResizeBar(bar.width, defaultCursorLength);
    } else {
      down.setPosition(width - down.width, 0);
      track.SetContentSize(width, track.height);
      this.SetContentSize(width, track.height);
      this.ResizeBar(defaultCursorLength, bar.height);
    }
  }

  /** Also moves the cursor back to its start. */
  ResizeBar(width: number, height: number): void {
    const { _btnUp: up, _btnDown: down, _btnBar: bar, _btnBarImg: image, _barMoveRect: way } = this;
    bar.SetContentSize(width, height);
    if (this._isVertical) {
      // In a slider 300 high with buttons of 20 and a cursor of 100, the cursor's lower edge can
      // go from 20 to 300 - 20 - 100 = 180. It starts at 180, right below the upper button.
      way.y = down.height;
      way.height = this.height - up.height - height;
      bar.setPosition(0, way.height);
      image.y = (height - image.height) / 2;
    } else {
      way.x = down.width;
      way.width = this.width - down.width - width;
      bar.setPosition(way.width, 0);
      image.x = (width - image.width) / 2;
    }
  }

  private _Drag(phase: TouchPhaseType, touch: Touch): void {
    const point = this.toLocal(touch.x, touch.y);
    const finger = this._isVertical ? point.y : point.x;
    const { low, high } = this._cursorRange;
    // Keeps the cursor from jumping to the finger: with the cursor at 100 and the finger at 130
    // the offset is -30, so a finger at 150 puts the cursor at 120.
    if (phase === TouchPhase.Began) this._dragOffset = this._cursorPosition - finger;
    // A cursor that fills its range can't move, and then nothing is dispatched either.
    if (phase !== TouchPhase.Moved || high <= low) return;
    this._cursorPosition = Math.max(low, Math.min(high, finger + this._dragOffset));
    this.signalCursor.Dispatch();
  }

  GetRangeWidth(): number {
    return this._barMoveRect.width;
  }

  /** How far the cursor can go. */
  GetRangeHeight(): number {
    const { low, high } = this._cursorRange;
    return high - low;
  }

  GetBarPosPer(): number {
    const { low, high } = this._cursorRange;
    // With a range from 20 to 180 and the cursor at 140 this is 1 - 120 / 160 = 0.25. Without room
    // to move it is 0, which also avoids dividing by zero.
    return high > low ? 1 - (this._cursorPosition - low) / (high - low) : 0;
  }

  /**
   * Counts from the low end, the other way round than GetBarPosPer.
   */
  GetBarPosPerMiddle(): number {
    const { low, high, length } = this._cursorRange;
    return high ? (this._cursorPosition - low + length / 2) / high : 0;
  }

  SetBarPosPer(fraction: number | null): void {
    // The inverse of GetBarPosPer: 0 or null puts the cursor at the high end, 1 at the low end.
    this._cursorPosition = this._cursorRange.low + this.GetRangeHeight() * (1 - toFraction(fraction));
  }

  /** As a share of the track; the cursor keeps its place. */
  SetBarLengthPer(fraction: number | null): void {
    const { _btnBar: bar, _minHBarLen: minLength } = this;
    const { low, high, length } = this._cursorRange;
    // A longer cursor lowers high by as much, so this sum stays the same however often the length
    // is set.
    const track = high + length;
    const requestedLength = track * toFraction(fraction);
    this.isBarLenLimited = requestedLength <= minLength;
    bar.visible = track >= minLength;
    // Read before ResizeBar, which moves the cursor back to its start; SetBarPosPer then restores
    // the fraction within the new range.
    const place = this.GetBarPosPer();
    // Never over the button at the other end.
    const next = Math.min(Math.max(requestedLength, minLength), track - low);
    if (this._isVertical) this.ResizeBar(bar.width, next);
    else this.ResizeBar(next, bar.height);
    this.SetBarPosPer(place);
  }
}
