import { Unzlib, unzlibSync } from 'fflate';

/** A zlib stream can't grow by a greater factor. */
const maxInflateFactor = 1032;

/** Our files grow less than this. Inflating them into one buffer takes a third less time than into many parts. */
const expectedInflateFactor = 20;

/** Returns null if the data is damaged or doesn't fit into that many bytes. */
function InflateIntoOneBuffer(bytes: Uint8Array, maxBytes: number): Uint8Array | null {
  try {
    const whole = unzlibSync(bytes, { out: new Uint8Array(maxBytes) });
    if (whole.length === maxBytes) return null;
    return whole.length * 2 < maxBytes ? whole.slice() : whole;
  } catch {
    return null;
  }
}

/** Inflates a zlib stream; one that would grow beyond the limit is refused before it fills the memory. */
export function Inflate(bytes: Uint8Array, maxBytes = 64 << 20): Uint8Array {
  if (bytes.length * maxInflateFactor <= maxBytes) return unzlibSync(bytes);
  // Not for long streams: `unzlibSync` goes on after its buffer is full, which could take very long.
  const isShort = bytes.length * maxInflateFactor <= maxBytes * 8;
  const inflated = isShort ? InflateIntoOneBuffer(bytes, bytes.length * expectedInflateFactor) : null;
  if (inflated) return inflated;
  const parts: Uint8Array[] = [];
  let length = 0;
  let hasEnded = false;
  const stream = new Unzlib((part, last) => {
    parts.push(part);
    length += part.length;
    hasEnded = last;
  });
  const partBytes = 32 << 10;
  for (let at = 0; at < bytes.length; at += partBytes) {
    stream.push(bytes.subarray(at, at + partBytes), at + partBytes >= bytes.length);
    if (length > maxBytes) throw new Error(`inflates beyond ${maxBytes} bytes`);
  }
  if (!hasEnded) throw new Error('the compressed data ends early');
  const whole = new Uint8Array(length);
  let at = 0;
  for (const part of parts) {
    whole.set(part, at);
    at += part.length;
  }
  return whole;
}
