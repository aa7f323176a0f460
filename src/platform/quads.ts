import { Picture } from './picture';
import { packed, QuadList } from './quadList';
import type { Texture } from './texture';

/** Many small pictures from one texture in one node, each with its own corners and colour: particles. */
export class Quads extends Picture {
  private readonly list: QuadList;

  constructor(private readonly texture: Texture) {
    super();
    texture.retain();
    this.list = new QuadList(this.picture, texture.source);
    this.picture.show(this.list);
  }

  get count(): number {
    return this.list.count;
  }

  /** How many are drawn. Those that are new must be set before the frame ends. */
  set count(count: number) {
    const { list } = this;
    if (count > list.colors.length) list.reserve(Math.max(count, list.colors.length * 2));
    list.count = count;
    list.finish();
    this.picture.changed();
  }

  /**
   * Corners as x and y, from the upper left one clockwise, y upward; the area as the left, top, right and bottom edge in
   * shares of the texture.
   */
  set(index: number, corners: ArrayLike<number>, area: ArrayLike<number>, color: number, opacity: number): void {
    const { positions, uvs, colors } = this.list;
    const i = index * 8;
    for (let k = 0; k < 8; k += 2) {
      positions[i + k] = corners[k];
      positions[i + k + 1] = -corners[k + 1];
    }
    uvs[i] = uvs[i + 6] = area[0];
    uvs[i + 1] = uvs[i + 3] = area[1];
    uvs[i + 2] = uvs[i + 4] = area[2];
    uvs[i + 5] = uvs[i + 7] = area[3];
    colors[index] = packed(color, opacity);
    this.picture.changed();
  }

  protected override release(): void {
    this.texture.release();
  }
}
