import { UIPicture } from './uiPicture';

const thumb = 'public/image/windows/scroll-thumb.png';
const slice = { x: 0, y: 14, width: 10, height: 20 };
const breadth = 6;
const margin = 3;
const minLength = 28;
const opacity = 200;
const visibleSeconds = 0.5;
const fadeSeconds = 0.3;

/** Shows the scroll position of a list, and fades when the list stops. */
export class ScrollBar extends UIPicture {
  private _idle = 0;

  constructor() {
    super();
    this.setContentSize(breadth, minLength);
    this.SetUrl(thumb, slice);
  }

  /** `whole` is the content's height, `scrolled` how far it has moved up. Beyond its ends the bar gets shorter. */
  Show(width: number, height: number, whole: number, scrolled: number): void {
    const room = height - 2 * margin;
    const length = Math.max(minLength, (room * height) / whole);
    const beyond = Math.max(-scrolled, scrolled - (whole - height), 0);
    const shown = Math.max(breadth * 2, length - beyond);
    const share = Math.max(0, Math.min(1, scrolled / (whole - height)));
    this.setContentSize(breadth, shown);
    this.setPosition(width - breadth - margin, margin + (room - shown) * (1 - share));
    this.opacity = opacity;
    this._idle = 0;
    this.scheduleUpdate();
  }

  override update(dt: number): void {
    this._idle += dt;
    const left = 1 - (this._idle - visibleSeconds) / fadeSeconds;
    this.opacity = opacity * Math.max(0, Math.min(1, left));
    if (left <= 0) this.unscheduleUpdate();
  }
}
