import { Unzlib, unzlibSync } from 'fflate';

/** A zlib stream can't grow by a greater factor. */
const maxGrowth = 1032;

/** Our files grow less than this. Inflating them into one buffer takes a third less time than into many parts. */
const expectedGrowth = 20;

/** Returns null if the data is damaged or doesn't fit into that many bytes. */
function InflateIntoOneBuffer(bytes: Uint8Array, room: number): Uint8Array | null {
  try {
    const whole = unzlibSync(bytes, { out: new Uint8Array(room) });
    if (whole.length === room) return null;
    return whole.length * 2 < room ? whole.slice() : whole;
  } catch {
    return null;
  }
}

/** Inflates a zlib stream; one that would grow beyond the limit is refused before it fills the memory. */
export function Inflate(bytes: Uint8Array, limit = 64 << 20): Uint8Array {
  if (bytes.length * maxGrowth <= limit) return unzlibSync(bytes);
  // Not for long streams: `unzlibSync` goes on after its buffer is full, which could take very long.
  const isShort = bytes.length * maxGrowth <= limit * 8;
  const atOnce = isShort ? InflateIntoOneBuffer(bytes, bytes.length * expectedGrowth) : null;
  if (atOnce) return atOnce;
  const parts: Uint8Array[] = [];
  let length = 0;
  let ended = false;
  const stream = new Unzlib((part, last) => {
    parts.push(part);
    length += part.length;
    ended = last;
  });
  const step = 32 << 10;
  for (let at = 0; at < bytes.length; at += step) {
    stream.push(bytes.subarray(at, at + step), at + step >= bytes.length);
    if (length > limit) throw new Error(`inflates beyond ${limit} bytes`);
  }
  if (!ended) throw new Error('the compressed data ends early');
  const whole = new Uint8Array(length);
  let at = 0;
  for (const part of parts) {
    whole.set(part, at);
    at += part.length;
  }
  return whole;
}
