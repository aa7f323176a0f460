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

/** In points. A finger that has moved less may still tap. */
const minDragDistance = 10;
/** In points a second. A touch on a faster list only stops it, and taps nothing. */
const minStoppedSpeed = 60;
const wheelSeconds = 0.2;
const topZ = 1 << 20;

const Now = () => performance.now() / 1000;

/** Lies over the content, hears all touches first, and claims a touch as soon as that scrolls. */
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
      // The drag begins where the finger is now, so the content doesn't jump.
      last.x = startX + Math.max(-minDragDistance, Math.min(minDragDistance, x - startX));
      last.y = startY + Math.max(-minDragDistance, Math.min(minDragDistance, y - startY));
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
 * A scrolling view. Its children are added to `content`, which counts from its lower left corner; at first its upper
 * edge is seen. It follows the finger, can be flung and springs back from its edges. Its children can still be tapped.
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
    super.addChild(this._sensor, topZ);
    this._clip.addChild(this.content);
    this._sensor.onTouch(new ScrollTouch(this, this._sensor));
    events.on('wheel', (wheel) => this._OnWheel(wheel), this);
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

  /** Sets the content's size. The part at the upper left corner of the view stays there. */
  SetInnerSize(width: number, height: number): void {
    const { content, _x: x, _y: y } = this;
    const fromTop = content.height ? y.position - y.min : 0;
    content.setContentSize(width, height);
    x.min = Math.min(0, this.width - width);
    y.min = this.height - height;
    y.max = Math.max(0, y.min);
    x.JumpTo(x.position);
    y.JumpTo(y.min + fromTop);
    this._PlaceContent();
  }

  GetInnerSize(): Size {
    return { width: this.content.width, height: this.content.height };
  }

  /** Makes the content reach down to its lowest child. The visible part stays. */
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
        // Screens place rows relative to it.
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
    this._x.canBounce = this._y.canBounce = isEnabled;
  }

  SetInertiaScrollEnabled(isEnabled: boolean): void {
    this._x.hasInertia = this._y.hasInertia = isEnabled;
  }

  /** Shows a scroll bar while the list moves. */
  SetScrollBarEnabled(isEnabled: boolean): void {
    this._isBarEnabled = isEnabled;
    if (this._bar) this._bar.visible = isEnabled;
  }

  /** The position of the content's lower left corner in the view. */
  GetContentOffset(): Point {
    return { x: this._x.position, y: this._y.position };
  }

  /** Limited to the edges of the content. */
  SetContentOffset(x: number, y: number, seconds = 0): void {
    this._x.MoveTo(x, seconds);
    this._y.MoveTo(y, seconds);
    if (seconds > 0) this.scheduleUpdate();
    else this._PlaceContent();
  }

  /** How far the upper left corner has moved out of the view. */
  GetScrollOffset(): Point {
    return { x: -this._x.position, y: this._y.position - this._y.min };
  }

  ScrollTo(right: number, down: number, seconds = 0): void {
    this.SetContentOffset(-right, this._y.min + down, seconds);
  }

  /** Corrects the position after rows have been added or removed above. A drag or a fling goes on from there. */
  ShiftTo(right: number, down: number): void {
    this._x.JumpTo(-right);
    this._y.JumpTo(this._y.min + down);
    this._PlaceContent();
  }

  ScrollToTop(seconds = 0): void {
    this.ScrollTo(0, 0, seconds);
  }

  ScrollToBottom(seconds = 0): void {
    this.ScrollTo(0, this.content.height, seconds);
  }

  /** 0 is the beginning, 100 the end. */
  ScrollToPercent(percent: number, seconds = 0): void {
    const { content, width, height } = this;
    this.ScrollTo(((content.width - width) * percent) / 100, ((content.height - height) * percent) / 100, seconds);
  }

  /** In points a second. */
  GetVelocity(): Point {
    return { x: this._x.velocity, y: this._y.velocity };
  }

  /** Sets the one callback that is called whenever the content has moved. */
  OnScroll(callback: (() => void) | null): void {
    this._onScroll = callback;
  }

  /** Called when a finger touches the list. Returns true if that has stopped it. */
  Grab(): boolean {
    const { _x: x, _y: y } = this;
    const wasMoving = Math.abs(x.velocity) + Math.abs(y.velocity) > minStoppedSpeed;
    const now = Now();
    x.Grab(now);
    y.Grab(now);
    this.unscheduleUpdate();
    return wasMoving;
  }

  /** Whether a finger that has moved this far scrolls the list. It must have moved mostly in the list's direction. */
  Follows(dx: number, dy: number): boolean {
    const [distanceX, distanceY] = [Math.abs(dx), Math.abs(dy)];
    const canScrollX = (this._direction & ScrollDirection.Horizontal) !== 0 && this._x.canMove;
    const canScrollY = (this._direction & ScrollDirection.Vertical) !== 0 && this._y.canMove;
    if (canScrollX && canScrollY) return Math.max(distanceX, distanceY) > minDragDistance;
    return (
      (canScrollX && distanceX > minDragDistance && distanceX > distanceY) ||
      (canScrollY && distanceY > minDragDistance && distanceY > distanceX)
    );
  }

  /**
   * The mouse wheel scrolls the topmost list under the mouse that can move. On a touchpad, a horizontal list also follows
   * sideways swipes.
   */
  private _OnWheel({ x, y, delta, sideways = 0 }: Point & { delta: number; sideways?: number }): void {
    const isVertical = (this._direction & ScrollDirection.Vertical) !== 0;
    const axis = isVertical ? this._y : this._x;
    if (!this._direction || !axis.canMove || !this.containsWorldPoint(x, y) || !this._IsTopmost(x, y)) return;
    this.ScrollByWheel(isVertical || Math.abs(delta) > Math.abs(sideways) ? delta : sideways);
  }

  /** Scrolls down, or to the right where the list can't move down. */
  protected ScrollByWheel(distance: number): void {
    if (this._direction & ScrollDirection.Vertical) this._y.MoveBy(distance, wheelSeconds);
    else this._x.MoveBy(-distance, wheelSeconds);
    this.scheduleUpdate();
  }

  private _IsTopmost(x: number, y: number): boolean {
    let root: Node = this;
    while (root.parent) root = root.parent;
    for (const { node } of touches.listenersUnder(root, x, y)) {
      if (node === this._sensor) return this.isTouchEnabled;
      // A list within another leaves the wheel to it.
      const list = node.parent;
      const isList = list instanceof ScrollView && list._sensor === node && (list._x.canMove || list._y.canMove);
      if (isList && list.containsWorldPoint(x, y)) return false;
      if (node instanceof Widget && node.covers(x, y)) return false;
    }
    return false;
  }

  Drag(dx: number, dy: number): void {
    const now = Now();
    if (this._direction & ScrollDirection.Horizontal && this._x.canMove) this._x.Drag(dx, now);
    if (this._direction & ScrollDirection.Vertical && this._y.canMove) this._y.Drag(dy, now);
    this._PlaceContent();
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
    this._PlaceContent();
    if (!isMovingX && !isMovingY) this.OnStopped();
  }

  private _ShowBar(): void {
    if (!this._isBarEnabled || !this._y.canMove || !(this._direction & ScrollDirection.Vertical)) return;
    if (!this._bar) {
      this._bar = new ScrollBar();
      super.addChild(this._bar, topZ);
    }
    this._bar.Show(this.width, this.height, this.content.height, this._y.position - this._y.min);
  }

  private _PlaceContent(): void {
    const { content } = this;
    // On whole pixels: what is in it keeps its shape while it glides.
    const { resolution } = director;
    const x = Math.round(this._x.position * resolution) / resolution;
    const y = Math.round(this._y.position * resolution) / resolution;
    if (content.x === x && content.y === y) return;
    content.setPosition(x, y);
    this.OnMoved();
  }

  /** Called when the content has stopped. */
  protected OnStopped(): void {}

  /** Called when the content has moved. */
  protected OnMoved(): void {
    this._onScroll?.();
  }
}
