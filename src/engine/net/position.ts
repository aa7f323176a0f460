import type { Bean, BinStream } from './binStream';

/** A position on the map, in pixels from its upper left corner. */
export class Position implements Bean {
  x: number;
  y: number;

  constructor(x = 0, y = 0) {
    this.x = x;
    this.y = y;
  }

  writing(stream: BinStream): void {
    stream.WriteShort(this.x);
    stream.WriteShort(this.y);
  }

  reading(stream: BinStream): void {
    this.x = stream.ReadShort();
    this.y = stream.ReadShort();
  }
}
