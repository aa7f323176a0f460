import { looks } from './drawn';
import { Picture } from './picture';
import { packColor, QuadList } from './quadList';
import type { SpriteFrame } from './spriteFrame';

export interface Insets {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

const white = packColor(0xffffff);

/** One of up to three parts along an axis: where it begins and ends in the stored picture, 0 to 1, and on the node. */
type Span = [from: number, to: number, begin: number, end: number];

/** The parts along one axis. Edges that were trimmed off when the picture was packed still take their room. */
function spansOf(
  size: number,
  originalSize: number,
  startInset: number,
  endInset: number,
  trimmedStart: number,
  trimmedEnd: number,
): Span[] {
  // A size too small for both borders squeezes them.
  const squeeze = Math.min(1, size / (startInset + endInset || 1));
  const sourceEdges = [0, startInset, originalSize - endInset, originalSize];
  const targetEdges = [0, startInset * squeeze, size - endInset * squeeze, size];
  const spans: Span[] = [];
  for (let i = 0; i < 3; i++) {
    const from = Math.max(trimmedStart, sourceEdges[i]);
    const to = Math.min(trimmedEnd, sourceEdges[i + 1]);
    const scale = (targetEdges[i + 1] - targetEdges[i]) / (sourceEdges[i + 1] - sourceEdges[i]);
    if (to <= from || scale <= 0) continue;
    const targetOf = (line: number) => targetEdges[i] + (line - sourceEdges[i]) * scale;
    spans.push([
      (from - trimmedStart) / (trimmedEnd - trimmedStart),
      (to - trimmedStart) / (trimmedEnd - trimmedStart),
      targetOf(from),
      targetOf(to),
    ]);
  }
  return spans;
}

/** A picture whose borders keep their size while its middle stretches to the size that it is given. */
export class NineSlice extends Picture {
  private currentFrame: SpriteFrame | null = null;
  private insets!: Insets;
  private isDirty = false;

  constructor(frame: SpriteFrame | null, insets: Insets) {
    super();
    this.drawnView.lookFlags |= looks.crisp;
    this.drawnView.prepare = () => this.layOut();
    this.setAnchor(0.5, 0.5);
    this.setFrame(frame, insets);
  }

  get frame(): SpriteFrame | null {
    return this.currentFrame;
  }

  /** Takes the frame's size if it has none yet. */
  setFrame(frame: SpriteFrame | null, insets = this.insets): void {
    if (this.destroyed) return;
    frame?.retain();
    this.currentFrame?.release();
    this.currentFrame = frame;
    this.insets = insets;
    if (frame && !this.width) this.setContentSize(frame.width, frame.height);
    this.redraw();
  }

  override setContentSize(width: number, height: number): void {
    if (width === this.width && height === this.height) return;
    super.setContentSize(width, height);
    this.redraw();
  }

  private redraw(): void {
    this.isDirty = true;
    this.drawnView.reportUpdate();
  }

  private layOut(): void {
    if (!this.isDirty) return;
    this.isDirty = false;
    const { drawnView, currentFrame, insets, width, height } = this;
    if (!currentFrame) {
      drawnView.setDrawable(null);
      return;
    }
    const { bounds, uvs, source } = currentFrame.cut(false, false);
    let list = drawnView.drawables[0] as QuadList | undefined;
    if (list?.texture.source !== source) list = new QuadList(drawnView, source);
    const { left, right, top, bottom } = insets;
    const columns = spansOf(width, currentFrame.width, left, right, bounds.minX, bounds.maxX);
    const rows = spansOf(
      height,
      currentFrame.height,
      top,
      bottom,
      bounds.minY + currentFrame.height,
      bounds.maxY + currentFrame.height,
    );
    list.count = 0;
    list.reserve(columns.length * rows.length);
    for (const [v0, v1, y0, y1] of rows)
      for (const [u0, u1, x0, x1] of columns) list.add(x0, y0 - height, x1, y1 - height, u0, v0, u1, v1, white);
    list.mapUvsInto(uvs);
    drawnView.setDrawable(list);
  }

  protected override release(): void {
    this.currentFrame?.release();
    this.currentFrame = null;
  }
}
