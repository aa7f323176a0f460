import { promisify } from 'node:util';
import { crc32, deflate, inflateSync } from 'node:zlib';

const signature = Buffer.from('\x89PNG\r\n\x1a\n', 'latin1');
/** Length, type and checksum around a chunk's data. */
const chunkFrameLength = 12;

export const isPng = (file: Buffer): boolean => file.subarray(0, signature.length).equals(signature);

/** A PNG file, taken apart: its chunks without the pixels, and the unpacked pixels. */
interface Png {
  chunks: Buffer[];
  pixels: Buffer;
}

function unpackPng(file: Buffer): Png {
  const chunks: Buffer[] = [];
  const packed: Buffer[] = [];
  for (let offset = signature.length; offset < file.length; ) {
    const end = offset + chunkFrameLength + file.readUInt32BE(offset);
    if (file.toString('latin1', offset + 4, offset + 8) === 'IDAT') packed.push(file.subarray(offset + 8, end - 4));
    else chunks.push(file.subarray(offset, end));
    offset = end;
  }
  return { chunks, pixels: inflateSync(Buffer.concat(packed)) };
}

/** Packs a picture's pixels as small as possible. They are drawn with little effort, since players may be waiting. */
export async function repackPng(file: Buffer): Promise<Buffer> {
  const { chunks, pixels } = unpackPng(file);
  const data = Buffer.concat([Buffer.from('IDAT'), await promisify(deflate)(pixels, { level: 9 })]);
  const [length, checksum] = [Buffer.alloc(4), Buffer.alloc(4)];
  length.writeUInt32BE(data.length - 4);
  checksum.writeUInt32BE(crc32(data));
  return Buffer.concat([signature, ...chunks.slice(0, -1), ...[length, data, checksum], chunks.at(-1)!]);
}

/** Returns true if two files are PNG files of the same picture, however they are packed. */
export function isSamePng(first: Buffer, second: Buffer): boolean {
  if (!isPng(first) || !isPng(second)) return false;
  const [one, other] = [unpackPng(first), unpackPng(second)];
  return Buffer.concat(one.chunks).equals(Buffer.concat(other.chunks)) && one.pixels.equals(other.pixels);
}
