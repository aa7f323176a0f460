import { Quad } from './drawn';
import { Picture } from './picture';
import type { SpriteFrame } from './spriteFrame';

/** One picture. Its size follows the frame; it holds a reference on what it shows. */
export class Sprite extends Picture {
  private readonly quad = new Quad(this.picture);
  private shown: SpriteFrame | null = null;
  private isFlippedX = false;
  private isFlippedY = false;

  constructor(frame: SpriteFrame | null = null) {
    super();
    this.setAnchor(0.5, 0.5);
    if (frame) this.frame = frame;
  }

  get frame(): SpriteFrame | null {
    return this.shown;
  }

  set frame(frame: SpriteFrame | null) {
    if (frame === this.shown || this.destroyed) return;
    frame?.retain();
    this.shown?.release();
    this.shown = frame;
    if (frame && (frame.width !== this.width || frame.height !== this.height))
      this.setContentSize(frame.width, frame.height);
    this.cut();
    this.picture.show(frame && this.quad);
  }

  private cut(): void {
    if (!this.shown) return;
    const cut = this.shown.cut(this.isFlippedX, this.isFlippedY);
    this.quad.texture = cut;
    this.quad.bounds = cut.bounds;
    this.picture.changed();
  }

  get flipX(): boolean {
    return this.isFlippedX;
  }

  set flipX(isFlipped: boolean) {
    if (isFlipped === this.isFlippedX) return;
    this.isFlippedX = isFlipped;
    this.cut();
  }

  get flipY(): boolean {
    return this.isFlippedY;
  }

  set flipY(isFlipped: boolean) {
    if (isFlipped === this.isFlippedY) return;
    this.isFlippedY = isFlipped;
    this.cut();
  }

  protected override release(): void {
    this.shown?.release();
    this.shown = null;
  }
}
