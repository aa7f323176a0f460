import { Quad } from './drawn';
import { Picture } from './picture';
import type { SpriteFrame } from './spriteFrame';

/** Pictures side by side that move as one, such as the digits of a number: a fight is full of them. */
export class PictureRow extends Picture {
  private currentFrames: readonly SpriteFrame[] = [];
  private readonly quads: Quad[] = [];

  constructor() {
    super();
    this.setAnchor(0.5, 0.5);
  }

  get frames(): readonly SpriteFrame[] {
    return this.currentFrames;
  }

  set frames(frames: readonly SpriteFrame[]) {
    if (this.destroyed) return;
    for (const frame of frames) frame.retain();
    this.release();
    this.currentFrames = frames;
    let x = 0;
    let height = 0;
    for (let i = 0; i < frames.length; i++) {
      const cut = frames[i].cut(false, false);
      const { minX, minY, maxX, maxY } = cut.bounds;
      this.quads[i] ??= new Quad(this.drawnView);
      this.quads[i].texture = cut;
      this.quads[i].bounds = { minX: x + minX, minY, maxX: x + maxX, maxY };
      x += frames[i].width;
      height = Math.max(height, frames[i].height);
    }
    this.setContentSize(x, height);
    const { drawables } = this.drawnView;
    if (drawables.length === frames.length) this.drawnView.reportUpdate();
    else {
      drawables.splice(0, drawables.length, ...this.quads.slice(0, frames.length));
      this.drawnView.reportReshape();
    }
  }

  protected override release(): void {
    for (const frame of this.currentFrames) frame.release();
    this.currentFrames = [];
  }
}
