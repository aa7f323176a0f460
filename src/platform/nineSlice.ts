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

interface Line {
  /** Where it cuts the stored picture, 0 to 1. */
  share: number;
  /** Where it lies in the size that is drawn. */
  place: number;
}

/** The four lines across one axis. What was trimmed off the picture when it was packed keeps its room. */
function linesOf(size: number, original: number, low: number, high: number, begin: number, end: number): Line[] {
  // A size too small for both borders squeezes them.
  const squeeze = Math.min(1, size / (low + high || 1));
  const lines = [0, low, original - high, original];
  const places = [0, low * squeeze, size - high * squeeze, size];
  return lines.map((line) => {
    const cut = Math.min(end, Math.max(begin, line));
    const cell = cut <= lines[1] ? 0 : cut <= lines[2] ? 1 : 2;
    const across = (cut - lines[cell]) / (lines[cell + 1] - lines[cell] || 1);
    return {
      share: (cut - begin) / (end - begin),
      place: places[cell] + across * (places[cell + 1] - places[cell]),
    };
  });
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

  /** Takes the frame's own size as long as it has been given none. */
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
    const { bounds, uvs, _source } = shown.cut(false, false);
    let list = picture.drawables[0] as QuadList | undefined;
    if (list?.texture._source !== _source) list = new QuadList(picture, _source);
    list.count = 0;
    list.reserve(9);
    const columns = linesOf(width, shown.width, insets.left, insets.right, bounds.minX, bounds.maxX);
    const top = shown.height;
    const rows = linesOf(height, top, insets.top, insets.bottom, bounds.minY + top, bounds.maxY + top);
    for (let r = 0; r < 3; r++)
      for (let c = 0; c < 3; c++) {
        const [{ share: u0, place: x0 }, { share: u1, place: x1 }] = [columns[c], columns[c + 1]];
        const [{ share: v0, place: y0 }, { share: v1, place: y1 }] = [rows[r], rows[r + 1]];
        if (x1 > x0 && y1 > y0) list.add(x0, y0 - height, x1, y1 - height, u0, v0, u1, v1, white);
      }
    list.finish();
    list.fitInto(uvs);
    picture.show(list);
  }

  protected override release(): void {
    this.shown?.release();
    this.shown = null;
  }
}
