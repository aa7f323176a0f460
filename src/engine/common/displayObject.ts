import { Fq } from '#engine/tool/fq';
import type { Point } from '#platform/point';
import { Sprite } from '#platform/sprite';
import type { SpriteFrame } from '#platform/spriteFrame';

/** A picture with the life of a `DisplayNode`. */
export class DisplayObject extends Sprite {
  bDispose = false;

  constructor(frame?: SpriteFrame | null) {
    super(frame);
    this.name = 'DisplayObject';
    this.Init();
  }

  Init(): void {}

  Dispose(): void {
    this.bDispose = true;
    this.destroy();
  }

  OnRevert(): void {}

  OnRecycle(): void {}

  InvaildCheck(text: string): void {
    if (this.bDispose) Fq.Error(`InvaildCheck error ${this.name}:${text}`);
  }

  GetPixPt(): Point {
    return { x: this.x, y: 0 - this.y };
  }

  SetPixPt(pt: Point): void {
    this.setPosition(pt.x, 0 - pt.y);
  }
}
