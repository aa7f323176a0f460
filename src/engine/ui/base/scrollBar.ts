import { UIPicture } from './uiPicture';

const thumbUrl = 'public/image/windows/scroll-thumb.png';
const thumbSlice = { x: 0, y: 14, width: 10, height: 20 };
const barWidth = 6;
const edgeMargin = 3;
const minBarLength = 28;
const opacity = 200;
const visibleSeconds = 0.5;
const fadeSeconds = 0.3;

/** Shows the scroll position of a list, and fades when the list stops. */
export class ScrollBar extends UIPicture {
  private _idleSeconds = 0;

  constructor() {
    super();
    this.setContentSize(barWidth, minBarLength);
    this.SetUrl(thumbUrl, thumbSlice);
  }

  /** `whole` is the content's height, `scrollOffset` how far it has moved up. Beyond its ends the bar gets shorter. */
  Show(width: number, height: number, whole: number, scrollOffset: number): void {
    const trackLength = height - 2 * edgeMargin;
    const length = Math.max(minBarLength, (trackLength * height) / whole);
    const overscroll = Math.max(-scrollOffset, scrollOffset - (whole - height), 0);
    const shown = Math.max(barWidth * 2, length - overscroll);
    const share = Math.max(0, Math.min(1, scrollOffset / (whole - height)));
    this.setContentSize(barWidth, shown);
    this.setPosition(width - barWidth - edgeMargin, edgeMargin + (trackLength - shown) * (1 - share));
    this.opacity = opacity;
    this._idleSeconds = 0;
    this.scheduleUpdate();
  }

  override update(dt: number): void {
    this._idleSeconds += dt;
    const left = 1 - (this._idleSeconds - visibleSeconds) / fadeSeconds;
    this.opacity = opacity * Math.max(0, Math.min(1, left));
    if (left <= 0) this.unscheduleUpdate();
  }
}
