import { createCanvas, GlobalFonts } from '@napi-rs/canvas';
import { expect, test } from 'vitest';
import { digestOf } from '../../host/digests.ts';
import { fontParts } from '../../src/platform/fontParts.ts';
import { cutFont, fontFile } from './font.ts';

/** Draws a letter so large that it isn't hinted, and returns its width and pixels. */
function draw(font: string, letter: string): string {
  const context = createCanvas(400, 400).getContext('2d');
  context.font = `300px "${font}"`;
  context.fillText(letter, 20, 320);
  const { data } = context.getImageData(0, 0, 400, 400);
  return `${context.measureText(letter).width} ${digestOf(Buffer.from(data.buffer))}`;
}

test('each letter looks in its part as in the whole font, and no other part has it', async () => {
  const files = await cutFont();
  GlobalFonts.register((await fontFile()).font as Buffer, 'whole');
  const ranges = fontParts();
  // The last two are composed of other glyphs.
  const letters = ['A', '，', '登', '丁', '囧', '龘', '國', '𠮷', '한', 'Ǆ', '−', '´'];
  const parts = letters.map((letter) => {
    const code = letter.codePointAt(0)!;
    const own = ranges.flatMap((part, i) => (part.some(([first, last]) => code >= first && code <= last) ? [i] : []));
    expect(own, letter).toHaveLength(1);
    GlobalFonts.register(files[own[0]] as Buffer, `part${own}`);
    expect(draw(`part${own}`, letter), letter).toBe(draw('whole', letter));
    return own[0];
  });
  expect(draw('whole', '龘')).not.toBe(draw('whole', '國'));
  expect(parts.slice(0, 4)).toEqual([0, 0, 0, 1]);
});

test('all letters stay in the parts that players have loaded', () => {
  expect(digestOf(Buffer.from(JSON.stringify(fontParts())))).toBe(
    '22e8ef916b67df882994ae7f5153df3d08ed9b136174336371dbb1ba9bc6725e',
  );
});
