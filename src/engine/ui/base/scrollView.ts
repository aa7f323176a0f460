import { Clip } from '#platform/clip';
import { director } from '#platform/director';
import { events } from '#platform/events';
import { Node } from '#platform/node';
import type { Point, Size } from '#platform/point';
import { type Touch, type TouchListener, touches } from '#platform/touch';
import { ScrollAxis } from './scrollAxis';
import { ScrollBar } from './scrollBar';
import { Widget } from './widget';

export const ScrollDirection = { None: 0, Vertical: 1, Horizontal: 2, Both: 3 } as const;
export type ScrollDirectionType = (typeof ScrollDirection)[keyof typeof ScrollDirection];

/** A finger that has moved less may still mean a tap. */
const slop = 10;
/** What still moves this fast is stopped by a touch, not tapped. */
const passing = 60;
const wheelTime = 0.2;
const above = 1 << 20;

const Now = () => performance.now() / 1000;

/** Lies over the content: hears all touches first, and takes one for itself as soon as it scrolls. */
class ScrollTouch implements TouchListener {
  swallow = false;
  private _id = -1;
  private _isDragging = false;
  private readonly _last: Point = { x: 0, y: 0 };

  constructor(
    private readonly _view: ScrollView,
    private readonly _node: Node,
  ) {}

  began(touch: Touch): boolean {
    const view = this._view;
    if (!view.isTouchEnabled || this._id >= 0 || !view.containsWorldPoint(touch.x, touch.y)) return false;
    this._id = touch.id;
    this._isDragging = false;
    this.swallow = view.Grab();
    return true;
  }

  moved({ id, x, y, startX, startY }: Touch): void {
    const { _view: view, _last: last } = this;
    if (!this._isDragging) {
      if (!view.Follows(x - startX, y - startY)) return;
      this._isDragging = true;
      touches.claim(id, this._node);
      // It goes on from where it is, without a jump.
      last.x = startX + Math.max(-slop, Math.min(slop, x - startX));
      last.y = startY + Math.max(-slop, Math.min(slop, y - startY));
    }
    view.Drag(x - last.x, y - last.y);
    last.x = x;
    last.y = y;
  }

  ended(): void {
    this._id = -1;
    this._view.Release();
  }

  cancelled(): void {
    this.ended();
  }
}

/**
 * A window onto something larger. What is added to it is in its content, which counts from its own lower left corner
 * and begins at its upper edge. It follows the finger, flies on and springs back; taps on what it holds stay taps.
 */
export class ScrollView extends Widget {
  readonly content = new Node();
  private _clip = new Clip();
  private _sensor = new Node();
  private _direction: ScrollDirectionType = ScrollDirection.Vertical;
  private _x = new ScrollAxis();
  private _y = new ScrollAxis();
  private _bar: ScrollBar | null = null;
  private _isBarEnabled = true;
  private _onScroll: (() => void) | null = null;

  constructor(width = 0, height = 0) {
    super();
    super.addChild(this._clip);
    super.addChild(this._sensor, above);
    this._clip.addChild(this.content);
    this._sensor.onTouch(new ScrollTouch(this, this._sensor));
    events.on('wheel', (wheel) => this._Wheel(wheel), this);
    this.SetTouchEnabled(true);
    this.SetContentSize(width, height);
  }

  override addChild(child: Node, z?: number, tag?: number): void {
    this.content.addChild(child, z, tag);
  }

  override removeAllChildren(cleanup?: boolean): void {
    this.content.removeAllChildren(cleanup);
  }

  override setContentSize(width: number, height: number): void {
    super.setContentSize(width, height);
    this._clip.setContentSize(width, height);
    this._x.view = width;
    this._y.view = height;
    this.SetInnerSize(this.content.width, this.content.height);
  }

  /** How large the content is; it keeps its place as seen from the upper left corner. */
  SetInnerSize(width: number, height: number): void {
    const { content, _x: x, _y: y } = this;
    const fromTop = content.height ? y.position - y.min : 0;
    content.setContentSize(width, height);
    x.min = Math.min(0, this.width - width);
    y.min = this.height - height;
    y.max = Math.max(0, y.min);
    x.Shift(x.position);
    y.Shift(y.min + fromTop);
    this._Place();
  }

  GetInnerSize(): Size {
    return { width: this.content.width, height: this.content.height };
  }

  /** Makes the content reach from its upper edge down to the lowest thing in it; what one sees of it stays. */
  FitContent(): void {
    const { content, width, height } = this;
    const top = content.height;
    let [right, bottom] = [width, top - height];
    for (const child of content.children) {
      if (!child.visible) continue;
      const { scaleX, scaleY } = child;
      right = Math.max(right, child.x + (1 - child.anchorX) * child.width * scaleX);
      bottom = Math.min(bottom, child.y - child.anchorY * child.height * scaleY);
    }
    if (bottom)
      for (const child of content.children) {
        child.y -= bottom;
        // Rows go back to where they stood by it.
        if (child instanceof Widget) child.initY -= bottom;
      }
    this.SetInnerSize(right, top - bottom);
  }

  SetDirection(direction: ScrollDirectionType): void {
    this._direction = direction;
  }

  GetDirection(): ScrollDirectionType {
    return this._direction;
  }

  SetBounceEnabled(isEnabled: boolean): void {
    this._x.isBouncing = this._y.isBouncing = isEnabled;
  }

  SetInertiaScrollEnabled(isEnabled: boolean): void {
    this._x.isGliding = this._y.isGliding = isEnabled;
  }

  /** A thin mark at the edge, while the list moves, of where in it one is. */
  SetScrollBarEnabled(isEnabled: boolean): void {
    this._isBarEnabled = isEnabled;
    if (this._bar) this._bar.visible = isEnabled;
  }

  /** Where the content's lower left corner stands in the view. */
  GetContentOffset(): Point {
    return { x: this._x.position, y: this._y.position };
  }

  /** Never beyond its edges. */
  SetContentOffset(x: number, y: number, seconds = 0): void {
    this._x.Go(x, seconds);
    this._y.Go(y, seconds);
    if (seconds > 0) this.scheduleUpdate();
    else this._Place();
  }

  /** How far the upper left corner has moved out of the view. */
  GetScrolled(): Point {
    return { x: -this._x.position, y: this._y.position - this._y.min };
  }

  ScrollTo(right: number, down: number, seconds = 0): void {
    this.SetContentOffset(-right, this._y.min + down, seconds);
  }

  /** What one sees stands there now: the finger that holds it, or its own flight, goes on with it. */
  StayAt(right: number, down: number): void {
    this._x.Shift(-right);
    this._y.Shift(this._y.min + down);
    this._Place();
  }

  ScrollToTop(seconds = 0): void {
    this.ScrollTo(0, 0, seconds);
  }

  ScrollToBottom(seconds = 0): void {
    this.ScrollTo(0, this.content.height, seconds);
  }

  /** Of the way that there is: 0 at the beginning, 100 at the end. */
  ScrollToPercent(percent: number, seconds = 0): void {
    const { content, width, height } = this;
    this.ScrollTo(((content.width - width) * percent) / 100, ((content.height - height) * percent) / 100, seconds);
  }

  /** In points a second. */
  GetVelocity(): Point {
    return { x: this._x.velocity, y: this._y.velocity };
  }

  /** Called whenever the content has moved; another takes its place. */
  OnScroll(callback: (() => void) | null): void {
    this._onScroll = callback;
  }

  /** The finger lies on the list; true when that has stopped it on its way. */
  Grab(): boolean {
    const { _x: x, _y: y } = this;
    const isPassing = Math.abs(x.velocity) + Math.abs(y.velocity) > passing;
    const now = Now();
    x.Grab(now);
    y.Grab(now);
    this.unscheduleUpdate();
    return isPassing;
  }

  /** Whether a finger that has moved so far scrolls this list: along its way, and not across. */
  Follows(dx: number, dy: number): boolean {
    const [across, along] = [Math.abs(dx), Math.abs(dy)];
    const isAcross = (this._direction & ScrollDirection.Horizontal) !== 0 && this._x.canMove;
    const isAlong = (this._direction & ScrollDirection.Vertical) !== 0 && this._y.canMove;
    if (isAcross && isAlong) return Math.max(across, along) > slop;
    return (isAcross && across > slop && across > along) || (isAlong && along > slop && along > across);
  }

  /** The mouse's wheel, for the topmost list under it that can move. */
  private _Wheel({ x, y, delta }: Point & { delta: number }): void {
    const axis = this._direction & ScrollDirection.Vertical ? this._y : this._x;
    if (!this._direction || !axis.canMove || !this.containsWorldPoint(x, y) || !this._IsTopmost(x, y)) return;
    axis.Push(axis === this._y ? delta : -delta, wheelTime);
    this.scheduleUpdate();
  }

  private _IsTopmost(x: number, y: number): boolean {
    let root: Node = this;
    while (root.parent) root = root.parent;
    for (const { node } of touches.under(root, x, y)) {
      if (node === this._sensor) return this.isTouchEnabled;
      // A list within another leaves the wheel to it.
      const list = node.parent;
      if (list instanceof ScrollView && list._sensor === node && (list._x.canMove || list._y.canMove)) return false;
      const isCover = node instanceof Widget && node.isTouchEnabled && node.isSwallowTouches;
      if (isCover && node.containsWorldPoint(x, y)) return false;
    }
    return false;
  }

  /** By hand, and beyond an edge against its resistance. */
  Drag(dx: number, dy: number): void {
    const now = Now();
    if (this._direction & ScrollDirection.Horizontal && this._x.canMove) this._x.Drag(dx, now);
    if (this._direction & ScrollDirection.Vertical && this._y.canMove) this._y.Drag(dy, now);
    this._Place();
    this._ShowBar();
  }

  Release(): void {
    const now = Now();
    this._x.Release(now);
    this._y.Release(now);
    this.scheduleUpdate();
  }

  override update(dt: number): void {
    const { _x: x, _y: y } = this;
    const isMovingX = x.Step(dt);
    const isMovingY = y.Step(dt);
    if (isMovingY) this._ShowBar();
    if (!isMovingX && !isMovingY) this.unscheduleUpdate();
    this._Place();
    if (!isMovingX && !isMovingY) this.Rested();
  }

  private _ShowBar(): void {
    if (!this._isBarEnabled || !this._y.canMove || !(this._direction & ScrollDirection.Vertical)) return;
    if (!this._bar) {
      this._bar = new ScrollBar();
      super.addChild(this._bar, above);
    }
    this._bar.Show(this.width, this.height, this.content.height, this._y.position - this._y.min);
  }

  private _Place(): void {
    const { content } = this;
    // On whole pixels: what is in it keeps its shape while it glides.
    const { resolution } = director;
    const x = Math.round(this._x.position * resolution) / resolution;
    const y = Math.round(this._y.position * resolution) / resolution;
    if (content.x === x && content.y === y) return;
    content.setPosition(x, y);
    this.Scrolled();
  }

  /** It has come to a stand by itself. */
  protected Rested(): void {}

  /** The content has moved. */
  protected Scrolled(): void {
    this._onScroll?.();
  }
}
