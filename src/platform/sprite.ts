/*
 * Draws one frame of a texture as a single quad. Setting the frame, a flip or the visible share
 * stores that state and then calls `updateQuad`, which combines all of it into one cut and reports
 * the change to the view. The reference is on the texture, so it passes from frame to frame while
 * the texture stays the same.
 */
import { Quad } from './drawn';
import { Picture } from './picture';
import { cutAcross, type SpriteFrame } from './spriteFrame';

/** One picture. Its size follows the frame; it holds a reference on what it shows. */
export class Sprite extends Picture {
  private readonly quad = new Quad(this.drawnView);
  private currentFrame: SpriteFrame | null = null;
  private isFlippedX = false;
  private isFlippedY = false;
  private visibleFromShare = 0;
  private visibleToShare = 1;

  constructor(frame: SpriteFrame | null = null) {
    super();
    this.setAnchor(0.5, 0.5);
    if (frame) this.frame = frame;
  }

  get frame(): SpriteFrame | null {
    return this.currentFrame;
  }

  set frame(frame: SpriteFrame | null) {
    const { currentFrame } = this;
    // A destroyed sprite takes no frame, and so no new reference.
    if (frame === currentFrame || this.destroyed) return;
    // Frames of one animation mostly share a texture.
    if (frame?.texture !== currentFrame?.texture) {
      frame?.retain();
      currentFrame?.release();
    }
    this.currentFrame = frame;
    if (frame && (frame.width !== this.width || frame.height !== this.height))
      this.setContentSize(frame.width, frame.height);
    this.updateQuad();
    this.drawnView.setDrawable(frame && this.quad);
  }

  private updateQuad(): void {
    // Without a frame, flips and shares are only remembered; the next frame is drawn with them.
    if (!this.currentFrame) return;
    const wholeCut = this.currentFrame.cut(this.isFlippedX, this.isFlippedY);
    // The frame keeps its whole cuts for reuse, but a partial one is made anew at each update.
    const cut =
      this.visibleToShare - this.visibleFromShare < 1
        ? cutAcross(wholeCut, this.currentFrame.width, this.visibleFromShare, this.visibleToShare)
        : wholeCut;
    this.quad.texture = cut;
    this.quad.bounds = cut.bounds;
    this.drawnView.reportUpdate();
  }

  get flipX(): boolean {
    return this.isFlippedX;
  }

  set flipX(isFlipped: boolean) {
    if (isFlipped === this.isFlippedX) return;
    this.isFlippedX = isFlipped;
    this.updateQuad();
  }

  get flipY(): boolean {
    return this.isFlippedY;
  }

  set flipY(isFlipped: boolean) {
    if (isFlipped === this.isFlippedY) return;
    this.isFlippedY = isFlipped;
    this.updateQuad();
  }

  /** Shows only that share of the width, from the left or from the right: a bar that fills. */
  showShare(share: number, isFromRight = false): void {
    // A share of 0.25 shows 0 to 0.25 of the width, or 0.75 to 1 from the right.
    const part = Math.min(1, Math.max(0, share));
    this.visibleFromShare = isFromRight ? 1 - part : 0;
    this.visibleToShare = this.visibleFromShare + part;
    this.updateQuad();
  }

  protected override release(): void {
    this.currentFrame?.release();
    this.currentFrame = null;
  }
}
