import { Container } from 'pixi.js';
import type { Action } from './action';
import { actions } from './actionRunner';
import { events } from './events';
import type { Point } from './point';
import type { TouchListener } from './touch';
import { updates } from './updates';

export type BlendMode = 'normal' | 'add' | 'multiply' | 'screen' | 'none';

/**
 * A place in the scene. Its y grows upward from the parent's lower left corner and its anchor sits at its position;
 * the renderer's y grows downward, so every y is negated here, at the node's own border, and nowhere else.
 */
export class Node {
  name = '';
  tag = -1;
  userData: unknown;
  parent: Node | null = null;
  readonly children: Node[] = [];
  running = false;
  destroyed = false;
  /** What the renderer draws: its origin is the node's lower left corner. */
  view: Container;
  /** How many of the view's children are the node's own picture; those of nodes below it come first. */
  protected ownViews = 0;
  touchListeners: TouchListener[] | null = null;
  actions: Action[] | null = null;
  private order = 0;
  private contentWidth = 0;
  private contentHeight = 0;
  private anchor: Point = { x: 0, y: 0 };

  constructor(view = new Container()) {
    this.view = view;
  }

  get x(): number {
    return this.view.position.x;
  }

  set x(x: number) {
    this.view.position.x = x;
  }

  get y(): number {
    return 0 - this.view.position.y;
  }

  set y(y: number) {
    this.view.position.y = -y;
  }

  setPosition(x: number, y: number): void {
    this.view.position.set(x, -y);
  }

  get rotation(): number {
    return this.view.angle;
  }

  set rotation(degrees: number) {
    this.view.angle = degrees;
  }

  get scaleX(): number {
    return this.view.scale.x;
  }

  set scaleX(scale: number) {
    this.view.scale.x = scale;
  }

  get scaleY(): number {
    return this.view.scale.y;
  }

  set scaleY(scale: number) {
    this.view.scale.y = scale;
  }

  get scale(): number {
    return this.view.scale.x;
  }

  set scale(scale: number) {
    this.view.scale.set(scale);
  }

  setScale(x: number, y = x): void {
    this.view.scale.set(x, y);
  }

  get skewX(): number {
    return (this.view.skew.x * 180) / Math.PI;
  }

  set skewX(degrees: number) {
    this.view.skew.x = (degrees * Math.PI) / 180;
  }

  get skewY(): number {
    return (this.view.skew.y * 180) / Math.PI;
  }

  set skewY(degrees: number) {
    this.view.skew.y = (degrees * Math.PI) / 180;
  }

  get anchorX(): number {
    return this.anchor.x;
  }

  set anchorX(x: number) {
    this.setAnchor(x, this.anchor.y);
  }

  get anchorY(): number {
    return this.anchor.y;
  }

  set anchorY(y: number) {
    this.setAnchor(this.anchor.x, y);
  }

  setAnchor(x: number, y: number): void {
    this.anchor.x = x;
    this.anchor.y = y;
    this.placePivot();
  }

  get width(): number {
    return this.contentWidth;
  }

  set width(width: number) {
    this.setContentSize(width, this.contentHeight);
  }

  get height(): number {
    return this.contentHeight;
  }

  set height(height: number) {
    this.setContentSize(this.contentWidth, height);
  }

  setContentSize(width: number, height: number): void {
    this.contentWidth = width;
    this.contentHeight = height;
    this.placePivot();
  }

  private placePivot(): void {
    this.view.pivot.set(this.anchor.x * this.contentWidth, -this.anchor.y * this.contentHeight);
  }

  /** 0 to 255; children fade with their parent. */
  get opacity(): number {
    return Math.round(this.view.alpha * 255);
  }

  set opacity(opacity: number) {
    this.view.alpha = Math.min(255, Math.max(0, opacity)) / 255;
  }

  get color(): number {
    return this.view.tint;
  }

  set color(color: number) {
    this.view.tint = color;
  }

  get visible(): boolean {
    return this.view.visible;
  }

  set visible(visible: boolean) {
    this.view.visible = visible;
  }

  get isVisibleInScene(): boolean {
    for (let node: Node | null = this; node; node = node.parent) if (!node.visible) return false;
    return this.running;
  }

  get blend(): BlendMode {
    return this.view.blendMode as BlendMode;
  }

  set blend(blend: BlendMode) {
    this.view.blendMode = blend;
  }

  /** Its own draw list: what changes inside does not make the rest of the scene be sorted out again. */
  get isRenderGroup(): boolean {
    return this.view.isRenderGroup;
  }

  set isRenderGroup(isGroup: boolean) {
    if (isGroup) this.view.enableRenderGroup();
    else this.view.disableRenderGroup();
  }

  /** Shows the node's own picture without its colours; a picture overrides it. */
  get gray(): boolean {
    return false;
  }

  set gray(_gray: boolean) {}

  get z(): number {
    return this.order;
  }

  set z(z: number) {
    this.order = z;
    this.parent?.place(this);
  }

  /** Children draw by z, and among equals by who was given its z last. */
  private place(child: Node): void {
    const { children } = this;
    const old = children.indexOf(child);
    if (old >= 0) children.splice(old, 1);
    let at = children.length;
    while (at > 0 && children[at - 1].order > child.order) at--;
    children.splice(at, 0, child);
    if (child.order < 0) this.preparePlaceBelow();
    this.view.addChildAt(child.view, Math.min(at + (child.order < 0 ? 0 : this.ownViews), this.view.children.length));
  }

  /** A picture must make room before something can be drawn beneath it. */
  protected preparePlaceBelow(): void {}

  addChild(child: Node, z = child.order, tag?: number): void {
    if (child.parent) throw new Error(`${child.name || 'a node'} has a parent already`);
    if (child.destroyed || this.destroyed) throw new Error('a destroyed node cannot be added or added to');
    child.order = z;
    if (tag !== undefined) child.tag = tag;
    child.parent = this;
    this.place(child);
    if (this.running) child.enter();
  }

  removeChild(child: Node, cleanup = true): void {
    if (child.parent !== this) return;
    if (child.running) child.exit();
    if (cleanup) child.cleanup();
    this.children.splice(this.children.indexOf(child), 1);
    this.view.removeChild(child.view);
    child.parent = null;
  }

  removeFromParent(cleanup = true): void {
    this.parent?.removeChild(this, cleanup);
  }

  removeAllChildren(cleanup = true): void {
    for (let i = this.children.length - 1; i >= 0; i--) this.removeChild(this.children[i], cleanup);
  }

  getChildByName(name: string): Node | null {
    return this.children.find((child) => child.name === name) ?? null;
  }

  getChildByTag(tag: number): Node | null {
    return this.children.find((child) => child.tag === tag) ?? null;
  }

  enter(): void {
    this.running = true;
    this.onEnter();
    for (const child of [...this.children]) if (!child.running && child.parent === this) child.enter();
  }

  exit(): void {
    for (const child of [...this.children]) if (child.running) child.exit();
    this.running = false;
    this.onExit();
  }

  /** The node has come into the running scene, its children not yet. */
  onEnter(): void {}

  /** The node is leaving the running scene. */
  onExit(): void {}

  /** Stops what the subtree has going on. */
  private cleanup(): void {
    this.stopAllActions();
    this.unscheduleUpdate();
    for (const child of this.children) child.cleanup();
  }

  destroy(): void {
    if (this.destroyed) return;
    this.removeFromParent();
    this.destroyTree();
  }

  private destroyTree(): void {
    this.destroyed = true;
    this.cleanup();
    events.offNode(this);
    this.touchListeners = null;
    for (const child of this.children) {
      child.parent = null;
      child.destroyTree();
    }
    this.children.length = 0;
    this.release();
    if (!this.view.destroyed) this.view.destroy({ children: true });
  }

  /** Lets go of what the node's own picture holds. */
  protected release(): void {}

  scheduleUpdate(): void {
    updates.add(this);
  }

  unscheduleUpdate(): void {
    updates.delete(this);
  }

  /** Every frame while scheduled and in the scene; seconds since the last. */
  update(_dt: number): void {}

  runAction<T extends Action>(action: T): T {
    actions.run(this, action);
    return action;
  }

  stopAction(action: Action | null | undefined): void {
    if (action) actions.stop(this, action);
  }

  stopAllActions(): void {
    if (this.actions) actions.stopAll(this);
  }

  getActionByTag(tag: number): Action | null {
    return this.actions?.find((action) => action.tag === tag) ?? null;
  }

  onTouch(listener: TouchListener): () => void {
    this.touchListeners ??= [];
    this.touchListeners.push(listener);
    return () => {
      const at = this.touchListeners?.indexOf(listener) ?? -1;
      if (at >= 0) this.touchListeners!.splice(at, 1);
    };
  }

  /** A point of the node, counted from its lower left corner, on the stage. */
  toWorld(x: number, y: number): Point {
    const point = { x, y };
    for (let node: Node | null = this; node?.parent; node = node.parent) node.toParent(point);
    return point;
  }

  toLocal(x: number, y: number): Point {
    const point = { x, y };
    this.fromWorld(point);
    return point;
  }

  private fromWorld(point: Point): void {
    if (!this.parent) return;
    this.parent.fromWorld(point);
    this.view.updateLocalTransform();
    const { x, y } = this.view.localTransform.applyInverse({ x: point.x, y: -point.y });
    point.x = x;
    point.y = 0 - y;
  }

  toParent(point: Point): void {
    this.view.updateLocalTransform();
    const { x, y } = this.view.localTransform.apply({ x: point.x, y: -point.y });
    point.x = x;
    point.y = 0 - y;
  }

  /** Whether the point of the stage lies in the node's rectangle. */
  containsWorldPoint(x: number, y: number): boolean {
    const point = this.toLocal(x, y);
    return point.x >= 0 && point.y >= 0 && point.x <= this.contentWidth && point.y <= this.contentHeight;
  }

  /** Whether what lies there is shown at all, or cut off by something above the node. */
  isShownAt(x: number, y: number): boolean {
    for (let node = this.parent; node; node = node.parent) if (!node.letsThrough(x, y)) return false;
    return true;
  }

  /** A clipping node lets through what lies inside it. */
  letsThrough(_x: number, _y: number): boolean {
    return true;
  }
}
