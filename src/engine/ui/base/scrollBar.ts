import { delay, fadeOut, sequence } from '#platform/action';
import { UIPicture } from './uiPicture';

const thumb = 'public/image/windows/scroll-thumb.png';
const slice = { x: 0, y: 14, width: 10, height: 20 };
const breadth = 6;
const margin = 3;
const shortest = 28;

/** Tells where in a list one is; it fades as soon as the list rests. */
export class ScrollBar extends UIPicture {
  private _fade = sequence(delay(0.5), fadeOut(0.3));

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
    this.stopAction(this._fade);
    this.opacity = 200;
    this.runAction(this._fade);
  }
}
