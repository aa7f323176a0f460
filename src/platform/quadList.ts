import type { TextureSource } from 'pixi.js';
import { Drawable, type DrawnView } from './drawn';
import { Region } from './pixiInternals';
import type { Cut } from './spriteFrame';

let triangleIndices = new Uint32Array(0);

/** Vertex indices for at least that many quads, shared by all lists. */
export function triangleIndicesFor(quads: number): Uint32Array {
  if (triangleIndices.length < quads * 6) {
    triangleIndices = new Uint32Array(Math.max(quads, 64) * 12);
    for (let i = 0, corner = 0; i < triangleIndices.length; i += 6, corner += 4)
      triangleIndices.set([corner, corner + 1, corner + 2, corner, corner + 2, corner + 3], i);
  }
  return triangleIndices;
}

/** 0xRRGGBB and an opacity of 0 to 255, as the batch wants them: alpha, blue, green, red. */
export const packColor = (color: number, opacity = 255): number =>
  ((opacity << 24) | ((color & 255) << 16) | (color & 0xff00) | (color >> 16)) >>> 0;

/** Quads on one texture, each in its own colour; y grows downward from the node's lower left corner. */
export class QuadList extends Drawable {
  readonly packAsQuad = false;
  readonly indexOffset = 0;
  readonly attributeOffset = 0;
  indices = triangleIndicesFor(0);
  indexSize = 0;
  attributeSize = 0;
  /** Two numbers a corner, from the upper left one clockwise. */
  positions = new Float32Array(0);
  uvs = new Float32Array(0);
  /** One colour a quad. */
  colors = new Uint32Array(0);
  count = 0;

  constructor(view: DrawnView, source: TextureSource) {
    super(view);
    this.texture = new Region(source);
  }

  /** Sets how many quads fit into the list, and keeps those in it. Another size needs another draw list. */
  reserve(quads: number): void {
    if (quads === this.colors.length) return;
    const { positions, uvs, colors, count } = this;
    this.positions = new Float32Array(quads * 8);
    this.uvs = new Float32Array(quads * 8);
    this.colors = new Uint32Array(quads);
    this.positions.set(positions.subarray(0, count * 8));
    this.uvs.set(uvs.subarray(0, count * 8));
    this.colors.set(colors.subarray(0, count));
    this.indices = triangleIndicesFor(quads);
    this.indexSize = quads * 6;
    this.attributeSize = quads * 4;
    this.view.isReshaped = true;
  }

  /** Makes room for that many more quads and a few spare ones: "9" can become "10" without another draw list. */
  makeRoom(quads: number): void {
    const needed = this.count + quads;
    if (needed > this.colors.length) this.reserve((needed + 7) & ~7);
  }

  /** An upright quad from its upper left to its lower right corner. */
  add(x0: number, y0: number, x1: number, y1: number, u0: number, v0: number, u1: number, v1: number, color: number) {
    const i = this.count * 8;
    const { positions, uvs } = this;
    positions[i] = positions[i + 6] = x0;
    positions[i + 2] = positions[i + 4] = x1;
    positions[i + 1] = positions[i + 3] = y0;
    positions[i + 5] = positions[i + 7] = y1;
    uvs[i] = uvs[i + 6] = u0;
    uvs[i + 2] = uvs[i + 4] = u1;
    uvs[i + 1] = uvs[i + 3] = v0;
    uvs[i + 5] = uvs[i + 7] = v1;
    this.colors[this.count++] = color;
  }

  /** Clears the room after the last quad, and frees it if it is much. */
  trimRoom(): void {
    if (this.colors.length > this.count * 4 + 16) this.reserve((this.count + 7) & ~7);
    this.positions.fill(0, this.count * 8);
  }

  /** Turns texture coordinates that were counted within a region into those of the whole texture. */
  mapUvsInto({ x0, y0, x1, y1, x3, y3 }: Cut['uvs']): void {
    const { uvs } = this;
    for (let i = 0; i < this.count * 8; i += 2) {
      const across = uvs[i];
      const down = uvs[i + 1];
      uvs[i] = x0 + (x1 - x0) * across + (x3 - x0) * down;
      uvs[i + 1] = y0 + (y1 - y0) * across + (y3 - y0) * down;
    }
  }
}
