import { UIPicture } from './uiPicture';

const thumb = 'public/image/windows/scroll-thumb.png';
const slice = { x: 0, y: 14, width: 10, height: 20 };
const breadth = 6;
const margin = 3;
const shortest = 28;
const opacity = 200;
const lingerTime = 0.5;
const fadeTime = 0.3;

/** Tells where in a list one is; it fades as soon as the list rests. */
export class ScrollBar extends UIPicture {
  private _idle = 0;

  constructor() {
    super();
    this.setContentSize(breadth, shortest);
    this.SetUrl(thumb, slice);
  }

  /** For a view onto a content that has moved up by so much; beyond its ends the bar is pressed together. */
  Show(width: number, height: number, whole: number, scrolled: number): void {
    const room = height - 2 * margin;
    const length = Math.max(shortest, (room * height) / whole);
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
    const left = 1 - (this._idle - lingerTime) / fadeTime;
    this.opacity = opacity * Math.max(0, Math.min(1, left));
    if (left <= 0) this.unscheduleUpdate();
  }
}
