import { looks } from './drawn';
import { Picture } from './picture';
import { packed, QuadList } from './quadList';
import type { SpriteFrame } from './spriteFrame';

export interface Insets {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

const white = packed(0xffffff);

/** One of up to three parts along an axis: where it begins and ends in the stored picture, 0 to 1, and on the node. */
type Span = [from: number, to: number, begin: number, end: number];

/** The parts along one axis. Edges that were trimmed off when the picture was packed still take their room. */
function spansOf(size: number, original: number, low: number, high: number, first: number, last: number): Span[] {
  // A size too small for both borders squeezes them.
  const squeeze = Math.min(1, size / (low + high || 1));
  const lines = [0, low, original - high, original];
  const places = [0, low * squeeze, size - high * squeeze, size];
  const spans: Span[] = [];
  for (let i = 0; i < 3; i++) {
    const from = Math.max(first, lines[i]);
    const to = Math.min(last, lines[i + 1]);
    const scale = (places[i + 1] - places[i]) / (lines[i + 1] - lines[i]);
    if (to <= from || scale <= 0) continue;
    const placeOf = (line: number) => places[i] + (line - lines[i]) * scale;
    spans.push([(from - first) / (last - first), (to - first) / (last - first), placeOf(from), placeOf(to)]);
  }
  return spans;
}

/** A picture whose borders keep their size while its middle stretches to the size that it is given. */
export class NineSlice extends Picture {
  private shown: SpriteFrame | null = null;
  private insets!: Insets;
  private isDirty = false;

  constructor(frame: SpriteFrame | null, insets: Insets) {
    super();
    this.picture.look |= looks.crisp;
    this.picture.prepare = () => this.layOut();
    this.setAnchor(0.5, 0.5);
    this.setFrame(frame, insets);
  }

  get frame(): SpriteFrame | null {
    return this.shown;
  }

  /** Takes the frame's size if it has none yet. */
  setFrame(frame: SpriteFrame | null, insets = this.insets): void {
    if (this.destroyed) return;
    frame?.retain();
    this.shown?.release();
    this.shown = frame;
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
    this.picture.changed();
  }

  private layOut(): void {
    if (!this.isDirty) return;
    this.isDirty = false;
    const { picture, shown, insets, width, height } = this;
    if (!shown) {
      picture.show(null);
      return;
    }
    const { bounds, uvs, source } = shown.cut(false, false);
    let list = picture.drawables[0] as QuadList | undefined;
    if (list?.texture.source !== source) list = new QuadList(picture, source);
    const { left, right, top, bottom } = insets;
    const columns = spansOf(width, shown.width, left, right, bounds.minX, bounds.maxX);
    const rows = spansOf(height, shown.height, top, bottom, bounds.minY + shown.height, bounds.maxY + shown.height);
    list.count = 0;
    list.reserve(columns.length * rows.length);
    for (const [v0, v1, y0, y1] of rows)
      for (const [u0, u1, x0, x1] of columns) list.add(x0, y0 - height, x1, y1 - height, u0, v0, u1, v1, white);
    list.fitInto(uvs);
    picture.show(list);
  }

  protected override release(): void {
    this.shown?.release();
    this.shown = null;
  }
}
