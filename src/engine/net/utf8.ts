/**
 * Wire texts are short and mostly Chinese: a loop over the bytes beats the platform's decoder there, and unlike it
 * never fails: a cut sequence takes its missing bytes as zero, a stray byte yields nothing.
 */
const units = new Uint16Array(4096);
const { fromCharCode } = String;

export function Utf8ArrayToStr(bytes: Uint8Array, start = 0, end = bytes.length): string {
  let at = start;
  let count = 0;
  let text = '';
  while (at < end) {
    const lead = bytes[at++];
    if (lead < 0x80) units[count++] = lead;
    else if (lead < 0xc0) continue;
    else if (lead < 0xe0) {
      units[count++] = ((lead & 0x1f) << 6) | (at < end ? bytes[at] & 0x3f : 0);
      at += 1;
    } else if (lead < 0xf0) {
      if (at + 1 < end) units[count++] = ((lead & 0x0f) << 12) | ((bytes[at] & 0x3f) << 6) | (bytes[at + 1] & 0x3f);
      else units[count++] = ((lead & 0x0f) << 12) | (at < end ? (bytes[at] & 0x3f) << 6 : 0);
      at += 2;
    } else if (lead < 0xf8) {
      const point =
        ((lead & 0x07) << 18) |
        (at < end ? (bytes[at] & 0x3f) << 12 : 0) |
        (at + 1 < end ? (bytes[at + 1] & 0x3f) << 6 : 0) |
        (at + 2 < end ? bytes[at + 2] & 0x3f : 0);
      at += 3;
      if (point < 0x10000) units[count++] = point;
      else {
        units[count++] = 0xd7c0 + (point >> 10);
        units[count++] = 0xdc00 | (point & 0x3ff);
      }
    }
    if (count > 4090) {
      text += fromCharCode.apply(null, units.subarray(0, count) as unknown as number[]);
      count = 0;
    }
  }
  switch (count) {
    case 0:
      return text;
    case 1:
      return text + fromCharCode(units[0]);
    case 2:
      return text + fromCharCode(units[0], units[1]);
    case 3:
      return text + fromCharCode(units[0], units[1], units[2]);
    case 4:
      return text + fromCharCode(units[0], units[1], units[2], units[3]);
    case 5:
      return text + fromCharCode(units[0], units[1], units[2], units[3], units[4]);
    case 6:
      return text + fromCharCode(units[0], units[1], units[2], units[3], units[4], units[5]);
    default:
      return text + fromCharCode.apply(null, units.subarray(0, count) as unknown as number[]);
  }
}

/** Writes the text's bytes at `start` and returns their number. `into` must have room for 3 bytes per UTF-16 unit. */
export function WriteUtf8(text: string, into: Uint8Array, start: number): number {
  let at = start;
  for (let i = 0; i < text.length; i++) {
    let code = text.charCodeAt(i);
    if (code < 0x80) into[at++] = code;
    else if (code < 0x800) {
      into[at++] = 0xc0 | (code >> 6);
      into[at++] = 0x80 | (code & 0x3f);
    } else {
      const low = code >= 0xd800 && code < 0xdc00 ? text.charCodeAt(i + 1) : 0;
      if (low >= 0xdc00 && low < 0xe000) {
        i++;
        code = 0x10000 + ((code - 0xd800) << 10) + (low - 0xdc00);
        into[at++] = 0xf0 | (code >> 18);
        into[at++] = 0x80 | ((code >> 12) & 0x3f);
      } else into[at++] = 0xe0 | (code >> 12);
      into[at++] = 0x80 | ((code >> 6) & 0x3f);
      into[at++] = 0x80 | (code & 0x3f);
    }
  }
  return at - start;
}

export function toUTF8Array(text: string): Uint8Array {
  const bytes = new Uint8Array(text.length * 3);
  return bytes.slice(0, WriteUtf8(text, bytes, 0));
}
