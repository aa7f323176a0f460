import { BinStream } from '#engine/net/binStream';

/** A map's grid file. Cells are stored row by row from the top. */
export interface MapFile {
  id: number;
  // One bit for each cell, the first cell in the highest bit
  walkableBits: Uint8Array;
  coverBits: Uint8Array;
  safeBits: Uint8Array;
  /** One byte for each cell. */
  effectBytes: Uint8Array;
  /** Number of areas with a sound of their own. */
  soundAreaCount: number;
}

const versionWithTags = 20141228;
const soundTag = 3;

/** Reads the data of one property. It is shorter if the file is damaged; missing cells read as 0. */
function ReadPlane(stream: BinStream): Uint8Array {
  return stream.ViewBytes(Math.max(0, stream.ReadInt()));
}

function CountSounds(stream: BinStream): number {
  let soundAreaCount = 0;
  while (stream.bytesAvailable() >= 4) {
    const header = stream.ReadInt();
    const tag = header >>> 24;
    if (tag < 1 || tag > 4) continue;
    const length = header & 0xffffff;
    if (length > stream.bytesAvailable()) break;
    stream.ViewBytes(length);
    if (tag === soundTag) soundAreaCount++;
  }
  return soundAreaCount;
}

export function ReadMapFile(bytes: Uint8Array): MapFile {
  const stream = new BinStream(bytes);
  const version = stream.ReadInt();
  const id = stream.ReadInt();
  const walkableBits = ReadPlane(stream);
  const coverBits = ReadPlane(stream);
  const safeBits = ReadPlane(stream);
  // Cells that can be jumped over. They aren't needed: figures can jump over everything.
  ReadPlane(stream);
  const effectBytes = ReadPlane(stream);
  return {
    id,
    walkableBits,
    coverBits,
    safeBits,
    effectBytes,
    soundAreaCount: version === versionWithTags ? CountSounds(stream) : 0,
  };
}
