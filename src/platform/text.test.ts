import './headless';
import { expect, test, vi } from 'vitest';
import { loadFont, registerFont } from './fonts';
import { lineHeightOf, measureText, Text } from './text';

test('a text knows its size without being drawn', () => {
  const text = new Text('江湖', { size: 20 });
  const [width] = [text.width];
  expect(width).toBeGreaterThan(30);
  expect(text.height).toBe(lineHeightOf(20));
  text.text = '江湖夜雨';
  expect(text.width).toBeCloseTo(width * 2);
  expect(text.width).toBe(measureText('江湖夜雨', '', 20));
  text.size = 40;
  expect(text.width).toBeCloseTo(width * 4);
  text.text = '';
  expect([text.width, text.height]).toEqual([0, lineHeightOf(40)]);
});

test('a character of two UTF-16 units is measured as one letter', () => {
  expect(measureText('𠮷𠮷', '', 20)).toBeCloseTo(2 * measureText('𠮷', '', 20));
});

test('texts are measured with a new font as soon as it is there', () => {
  const before = measureText('illi', 'own.ttf', 100);
  registerFont('own.ttf', 'monospace');
  expect(measureText('illi', 'own.ttf', 100)).not.toBeCloseTo(before);
});

test('a font from a file gets a family name that is valid without quotes', async () => {
  const FontFace = vi.fn(function (this: object) {
    Object.assign(this, { load: async () => {} });
  });
  vi.stubGlobal('FontFace', FontFace);
  vi.stubGlobal('document', { fonts: { add: () => {} } });
  await loadFont('2.ttf', '/2.ttf');
  vi.unstubAllGlobals();
  expect(FontFace).toHaveBeenCalledWith(expect.stringMatching(/^[a-z][\w-]*$/i), 'url("/2.ttf")');
});
