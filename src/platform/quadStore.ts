import { floatsPerQuad } from './batcher';

const spare = 2;

/** A run of quads in the store. */
export interface Block {
  first: number;
  room: number;
}

/** The corners of many figures side by side: what is read in every frame is to lie close together. */
export class QuadStore {
  floats = new Float32Array(0);
  /** The same memory, for colours and textures. */
  words = new Uint32Array(0);
  private used = 0;
  private lost = 0;

  /** Moves a block to where it has room for so many. */
  widen(block: Block, quads: number): void {
    const { first, room } = block;
    this.lost += room;
    block.first = this.used;
    block.room = quads + spare;
    this.used += block.room;
    if (this.used * floatsPerQuad > this.floats.length) this.grow();
    const from = first * floatsPerQuad;
    this.floats.copyWithin(block.first * floatsPerQuad, from, from + room * floatsPerQuad);
  }

  private grow(): void {
    const floats = new Float32Array(this.used * 2 * floatsPerQuad);
    floats.set(this.floats);
    this.floats = floats;
    this.words = new Uint32Array(floats.buffer);
  }

  free(block: Block): void {
    this.lost += block.room;
    block.room = 0;
  }

  /** Begins anew when most of it is lost; then all blocks are void. */
  tidy(): boolean {
    if (this.lost < 1000 || this.lost * 2 < this.used) return false;
    this.used = this.lost = 0;
    return true;
  }
}
