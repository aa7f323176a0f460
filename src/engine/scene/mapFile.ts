import { BinStream } from '#engine/net/binStream';

/** What a map's grid file tells of each cell, row by row from the top: bits, the first cell's the highest, and bytes. */
export interface MapFile {
  id: number;
  block: Uint8Array;
  cover: Uint8Array;
  safe: Uint8Array;
  effect: Uint8Array;
  /** How many areas have a sound of their own. */
  sounds: number;
}

const taggedVersion = 20141228;
const soundTag = 3;

/** Damaged or short files give short planes: what is missing reads as zero. */
function Plane(stream: BinStream): Uint8Array {
  return stream.ViewBytes(Math.max(0, stream.ReadInt()));
}

function CountSounds(stream: BinStream): number {
  let sounds = 0;
  while (stream.bytesAvailable() >= 4) {
    const header = stream.ReadInt();
    const tag = header >>> 24;
    if (tag < 1 || tag > 4) continue;
    const length = header & 0xffffff;
    if (length > stream.bytesAvailable()) break;
    stream.ViewBytes(length);
    if (tag === soundTag) sounds++;
  }
  return sounds;
}

export function ReadMapFile(bytes: Uint8Array): MapFile {
  const stream = new BinStream(bytes);
  const version = stream.ReadInt();
  const id = stream.ReadInt();
  const block = Plane(stream);
  const cover = Plane(stream);
  const safe = Plane(stream);
  // Where one may jump: over everything.
  Plane(stream);
  const effect = Plane(stream);
  return { id, block, cover, safe, effect, sounds: version === taggedVersion ? CountSounds(stream) : 0 };
}
