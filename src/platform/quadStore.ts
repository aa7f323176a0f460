import { floatsPerQuad } from './batcher';

/** Additional room of each block, so that it needn't move for every new quad. */
const spareQuads = 2;

/** A run of quads in the store. */
export interface Block {
  first: number;
  room: number;
}

/** The vertices of all figures of a layer, close together in memory since they are read in every frame. */
export class QuadStore {
  floats = new Float32Array(0);
  /** The same memory, for colours and textures. */
  words = new Uint32Array(0);
  private used = 0;
  /** Quads in blocks that aren't used any more. */
  private freed = 0;

  /** Moves a block to the end of the store, with room for that many quads. */
  widen(block: Block, quads: number): void {
    const { first, room } = block;
    this.freed += room;
    block.first = this.used;
    block.room = quads + spareQuads;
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
    this.freed += block.room;
    block.room = 0;
  }

  /** Empties the store if most of it is unused. Returns true if so: all blocks are invalid then. */
  tidy(): boolean {
    if (this.freed < 1000 || this.freed * 2 < this.used) return false;
    this.used = this.freed = 0;
    return true;
  }
}
