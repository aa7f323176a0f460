import type { Node } from '#platform/node';
import { ScrollDirection, ScrollView } from './scrollView';

const pageTurnSeconds = 0.3;
/** On release, the movement of the next moment is added, so that a quick flick turns the page as a long drag does. */
const flickSeconds = 0.25;
/** A touchpad sends the movements of one swipe faster than this, also for a second after the fingers have left it. */
const minSwipePauseMs = 100;

/** Pages of the view's own size, side by side: it always comes to rest on one of them. */
export class MUIPageView extends ScrollView {
  private _pages: Node[] = [];
  private _index = 0;
  private _onPageTurned: ((index: number) => void) | null = null;
  /** When the mouse wheel or the touchpad has last moved, in milliseconds. */
  private _wheelMovedAt = 0;

  constructor(width = 0, height = 0) {
    super(width, height);
    this.SetDirection(ScrollDirection.Horizontal);
  }

  override addChild(page: Node): void {
    page.setPosition(this._pages.length * this.width, 0);
    this._pages.push(page);
    super.addChild(page);
    this.SetInnerSize(this._pages.length * this.width, this.height);
  }

  override removeAllChildren(cleanup?: boolean): void {
    super.removeAllChildren(cleanup);
    this._pages.length = this._index = 0;
    this.SetInnerSize(0, this.height);
  }

  get pages(): readonly Node[] {
    return this._pages;
  }

  GetCurrentPageIndex(): number {
    return this._index;
  }

  /** Called with the page that is turned to; another takes its place. */
  OnPageTurned(callback: ((index: number) => void) | null): void {
    this._onPageTurned = callback;
  }

  ScrollToPage(index: number, seconds = pageTurnSeconds): void {
    const next = Math.max(0, Math.min(this._pages.length - 1, index));
    this.ScrollTo(next * this.width, 0, seconds);
    if (next === this._index) return;
    this._index = next;
    this._onPageTurned?.(next);
  }

  /** Turns one page, however many events a swipe on a touchpad sends. */
  protected override ScrollByWheel(distance: number): void {
    const now = performance.now();
    const isSameSwipe = now - this._wheelMovedAt < minSwipePauseMs;
    this._wheelMovedAt = now;
    if (!isSameSwipe) this.ScrollToPage(this._index + Math.sign(distance));
  }

  override Release(): void {
    super.Release();
    const nearestPage = (this.GetScrollOffset().x - this.GetVelocity().x * flickSeconds) / (this.width || 1);
    this.ScrollToPage(Math.max(this._index - 1, Math.min(this._index + 1, Math.round(nearestPage))));
  }
}
