import { floatsPerQuad } from './batcher';

/** Additional room of each block, so that it needn't move for every new quad. */
const spareQuads = 2;

/** A run of quads in the store. */
export interface Block {
  firstQuad: number;
  roomInQuads: number;
}

/** The vertices of all figures of a layer, close together in memory since they are read in every frame. */
export class QuadStore {
  floats = new Float32Array(0);
  /** The memory of `floats`, for colours and textures. */
  words = new Uint32Array(0);
  private usedQuads = 0;
  /** Quads in blocks that aren't used any more. */
  private freedQuads = 0;

  /** Moves a block to the end of the store, with room for that many quads. */
  enlargeBlock(block: Block, quads: number): void {
    const { firstQuad, roomInQuads } = block;
    this.freedQuads += roomInQuads;
    block.firstQuad = this.usedQuads;
    block.roomInQuads = quads + spareQuads;
    this.usedQuads += block.roomInQuads;
    if (this.usedQuads * floatsPerQuad > this.floats.length) this.growBuffer();
    const from = firstQuad * floatsPerQuad;
    this.floats.copyWithin(block.firstQuad * floatsPerQuad, from, from + roomInQuads * floatsPerQuad);
  }

  private growBuffer(): void {
    const floats = new Float32Array(this.usedQuads * 2 * floatsPerQuad);
    floats.set(this.floats);
    this.floats = floats;
    this.words = new Uint32Array(floats.buffer);
  }

  freeBlock(block: Block): void {
    this.freedQuads += block.roomInQuads;
    block.roomInQuads = 0;
  }

  /** Empties the store if most of it is unused. Returns true if so: all blocks are invalid then. */
  clearIfSparse(): boolean {
    if (this.freedQuads < 1000 || this.freedQuads * 2 < this.usedQuads) return false;
    this.usedQuads = this.freedQuads = 0;
    return true;
  }
}
