import { Unzlib, unzlibSync } from 'fflate';

/** A zlib stream cannot grow more than this, so small ones need no watching. */
const largestGrowth = 1032;

/** What ours grow less than: one buffer is enough for them, and takes a third less time than many parts. */
const usualGrowth = 20;

/** Null when there is more than expected, or none of it can be read. */
function InflateAtOnce(bytes: Uint8Array, room: number): Uint8Array | null {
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
  if (bytes.length * largestGrowth <= limit) return unzlibSync(bytes);
  // What goes on growing costs time even where there is no room for it.
  const isShort = bytes.length * largestGrowth <= limit * 8;
  const atOnce = isShort ? InflateAtOnce(bytes, bytes.length * usualGrowth) : null;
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
