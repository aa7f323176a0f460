/** The characters that have been decoded and aren't in the text yet. */
const utf16Buffer = new Uint16Array(4096);
const { fromCharCode } = String;

/**
 * Decodes UTF-8. For the short, mostly Chinese texts of messages this is faster than `TextDecoder`. It accepts invalid
 * bytes: missing ones at the end count as 0, and stray ones are skipped.
 */
export function Utf8ArrayToStr(bytes: Uint8Array, start = 0, end = bytes.length): string {
  let at = start;
  let count = 0;
  let text = '';
  while (at < end) {
    const lead = bytes[at++];
    if (lead < 0x80) utf16Buffer[count++] = lead;
    else if (lead < 0xc0) continue;
    else if (lead < 0xe0) {
      // For example, C3 A9 gives (3 << 6) | 0x29 = 0xE9.
      utf16Buffer[count++] = ((lead & 0x1f) << 6) | (at < end ? bytes[at] & 0x3f : 0);
      at += 1;
    } else if (lead < 0xf0) {
      // One check covers both following bytes, so a complete character needs no further tests: E4
      // B8 AD gives 0x4000 | 0xE00 | 0x2D = 0x4E2D.
      if (at + 1 < end)
        utf16Buffer[count++] = ((lead & 0x0f) << 12) | ((bytes[at] & 0x3f) << 6) | (bytes[at + 1] & 0x3f);
      else utf16Buffer[count++] = ((lead & 0x0f) << 12) | (at < end ? (bytes[at] & 0x3f) << 6 : 0);
      at += 2;
    } else if (lead < 0xf8) {
      const codePoint =
        ((lead & 0x07) << 18) |
        (at < end ? (bytes[at] & 0x3f) << 12 : 0) |
        (at + 1 < end ? (bytes[at + 1] & 0x3f) << 6 : 0) |
        (at + 2 < end ? bytes[at + 2] & 0x3f : 0);
      at += 3;
      if (codePoint < 0x10000) utf16Buffer[count++] = codePoint;
      else {
        // 0xD7C0 is 0xD800 less 0x40, which takes off the 0x10000 that surrogates leave out:
        // 0x1F600 becomes D83D DE00.
        utf16Buffer[count++] = 0xd7c0 + (codePoint >> 10);
        utf16Buffer[count++] = 0xdc00 | (codePoint & 0x3ff);
      }
    }
    // A pass adds at most two units, so emptying the buffer above 4090 keeps writes within its
    // 4096 and bounds the number of arguments to `fromCharCode`.
    if (count > 4090) {
      text += fromCharCode.apply(null, utf16Buffer.subarray(0, count) as unknown as number[]);
      count = 0;
    }
  }
  // Up to six units go as plain arguments, which spares short texts the `subarray` view and
  // `apply`.
  switch (count) {
    case 0:
      return text;
    case 1:
      return text + fromCharCode(utf16Buffer[0]);
    case 2:
      return text + fromCharCode(utf16Buffer[0], utf16Buffer[1]);
    case 3:
      return text + fromCharCode(utf16Buffer[0], utf16Buffer[1], utf16Buffer[2]);
    case 4:
      return text + fromCharCode(utf16Buffer[0], utf16Buffer[1], utf16Buffer[2], utf16Buffer[3]);
    case 5:
      return text + fromCharCode(utf16Buffer[0], utf16Buffer[1], utf16Buffer[2], utf16Buffer[3], utf16Buffer[4]);
    case 6:
      return (
        text +
        fromCharCode(utf16Buffer[0], utf16Buffer[1], utf16Buffer[2], utf16Buffer[3], utf16Buffer[4], utf16Buffer[5])
      );
    default:
      return text + fromCharCode.apply(null, utf16Buffer.subarray(0, count) as unknown as number[]);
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
      // After a high surrogate at the end of the text, `charCodeAt` gives NaN, which fails the
      // next test, so the lone unit is written as three bytes.
      const low = code >= 0xd800 && code < 0xdc00 ? text.charCodeAt(i + 1) : 0;
      if (low >= 0xdc00 && low < 0xe000) {
        i++;
        // Joins the pair: D83D DE00 gives 0x10000 + 0xF400 + 0x200 = 0x1F600. The `i++` before it
        // keeps the low half from being written again.
        code = 0x10000 + ((code - 0xd800) << 10) + (low - 0xdc00);
        into[at++] = 0xf0 | (code >> 18);
        into[at++] = 0x80 | ((code >> 12) & 0x3f);
      } else into[at++] = 0xe0 | (code >> 12);
      // The three-byte and four-byte forms share their last two bytes.
      into[at++] = 0x80 | ((code >> 6) & 0x3f);
      into[at++] = 0x80 | (code & 0x3f);
    }
  }
  return at - start;
}

export function toUTF8Array(text: string): Uint8Array {
  // Three bytes per unit is enough, as a surrogate pair takes four for its two units. `slice` then
  // copies just the used part, so the larger buffer isn't kept.
  const bytes = new Uint8Array(text.length * 3);
  return bytes.slice(0, WriteUtf8(text, bytes, 0));
}
