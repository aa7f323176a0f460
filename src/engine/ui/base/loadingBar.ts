import { Node } from '#platform/node';
import { Sprite } from '#platform/sprite';
import type { SliceRect } from './layoutNode';
import { UIPicture } from './uiPicture';
import { UIRes } from './uiRes';

/** The side from which a bar fills. */
export const BarDirection = { Left: 0, Right: 1 } as const;
export type BarDirectionType = (typeof BarDirection)[keyof typeof BarDirection];

/**
 * A picture shown up to a percentage. A sliced one keeps both its ends and becomes shorter, a plain one is cut off.
 */
export class LoadingBar extends Node {
  private _url = '';
  private _rect: SliceRect | null = null;
  private _sliced = new UIPicture();
  private _plain = new Sprite();
  private _isPlain = false;
  private _percent = 100;
  private _direction: BarDirectionType = BarDirection.Left;

  constructor() {
    super();
    this._plain.setAnchor(0, 0);
    this.addChild(this._sliced);
    this.addChild(this._plain);
  }

  /** A picture that isn't as wide as the bar is sliced in any case. */
  SetUrl(url: string, rect: SliceRect | null = this._rect): void {
    this._url = url;
    this._rect = rect;
    UIRes.ApplyWhenLoaded(url, this, (frame) => {
      if (url !== this._url) return;
      this._isPlain = !rect && frame.width === this.width;
      if (this._isPlain) this._plain.frame = frame;
      else this._sliced.SetUrl(url, rect ?? {});
      this._Show();
    });
  }

  get percent(): number {
    return this._percent;
  }

  set percent(percent: number) {
    const next = Math.max(0, Math.min(100, Number(percent) || 0));
    if (next === this._percent) return;
    this._percent = next;
    this._Show();
  }

  get direction(): BarDirectionType {
    return this._direction;
  }

  set direction(direction: BarDirectionType) {
    this._direction = direction;
    this._Show();
  }

  override setContentSize(width: number, height: number): void {
    super.setContentSize(width, height);
    this._Show();
  }

  private _Show(): void {
    const { _sliced: sliced, _plain: plain, _isPlain: isPlain } = this;
    const share = this._percent / 100;
    const isFromRight = this._direction === BarDirection.Right;
    plain.visible = isPlain && share > 0;
    sliced.visible = !isPlain && share > 0;
    if (isPlain) plain.showShare(share, isFromRight);
    else {
      sliced.setContentSize(this.width * share, this.height);
      sliced.x = isFromRight ? this.width * (1 - share) : 0;
    }
  }
}
