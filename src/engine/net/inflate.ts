import { Unzlib, unzlibSync } from 'fflate';

/** A zlib stream cannot grow more than this, so small ones need no watching. */
const largestGrowth = 1032;

/** Inflates a zlib stream; one that would grow beyond the limit is refused before it fills the memory. */
export function Inflate(bytes: Uint8Array, limit = 64 << 20): Uint8Array {
  if (bytes.length * largestGrowth <= limit) return unzlibSync(bytes);
  const parts: Uint8Array[] = [];
  let length = 0;
  let ended = false;
  const stream = new Unzlib((part, last) => {
    parts.push(part);
    length += part.length;
    ended = last;
  });
  const step = 16 << 10;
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
