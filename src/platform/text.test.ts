import './headless';
import { expect, test, vi } from 'vitest';
import { fontState, loadFont, loadFontInParts, loadTextFontParts, registerFont } from './fonts';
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
  // Without letters the width is 0, but the line keeps its height: 40 * 1.2 = 48.
  text.text = '';
  expect([text.width, text.height]).toEqual([0, lineHeightOf(40)]);
});

test('a character of two UTF-16 units is measured as one letter', () => {
  // `Array.from` splits by code point, so two letters are added up, not four units.
  expect(measureText('𠮷𠮷', '', 20)).toBeCloseTo(2 * measureText('𠮷', '', 20));
});

test('texts are measured with a new font as soon as it is there', () => {
  const before = measureText('illi', 'own.ttf', 100);
  registerFont('own.ttf', 'monospace');
  expect(measureText('illi', 'own.ttf', 100)).not.toBeCloseTo(before);
});

test('a font from a file gets a family name that is valid without quotes', async () => {
  const FontFace = vi.fn(function (this: object) {
    // biome-ignore lint/plugin: adds members
    Object.assign(this, { load: async () => {} });
  });
  vi.stubGlobal('FontFace', FontFace);
  vi.stubGlobal('document', { fonts: { add: () => {} } });
  await loadFont('2.ttf', '/2.ttf');
  vi.unstubAllGlobals();
  // The file name starts with a digit and contains a dot, which CSS allows in no unquoted name.
  expect(FontFace).toHaveBeenCalledWith(expect.stringMatching(/^[a-z][\w-]*$/i), 'url("/2.ttf")');
});

test('a part of a font is loaded again after a failure, and then all texts are measured anew', async () => {
  vi.useFakeTimers();
  const loads: string[] = [];
  let isOffline = false;
  class FontFace {
    private settle!: { done: () => void; fail: (error: Error) => void };
    /**
     * The executor runs at once, so `settle` is set before `load` can be called.
     */
    readonly loaded = new Promise<void>((done, fail) => (this.settle = { done, fail }));
    constructor(
      readonly family: string,
      private readonly source: string,
    ) {}
    load() {
      loads.push(this.source);
      if (isOffline) this.settle.fail(new Error('offline'));
      else this.settle.done();
      return this.loaded;
    }
  }
  const added = new Set<object>();
  vi.stubGlobal('FontFace', FontFace);
  vi.stubGlobal('document', { fonts: added });
  await loadFontInParts(
    'parts.ttf',
    ['0', '1', '2', '3'].map((url) => ({ url, unicodeRange: 'U+0' })),
  );
  // Taken after the first load, so that only the later parts count below.
  const { version } = fontState;
  isOffline = true;
  loadTextFontParts();
  await vi.advanceTimersByTimeAsync(1000);
  expect([fontState.version, added.size]).toEqual([version, 2]);
  isOffline = false;
  await vi.advanceTimersByTimeAsync(10_000);
  // Parts 1 and 3 each raise the version once. `layOut` compares it with the version a text was
  // measured with.
  expect([fontState.version, added.size]).toEqual([version + 2, 4]);
  expect(loads).toEqual(['0', '1', '3', '1', '3'].map((url) => `url("${url}")`));
  vi.unstubAllGlobals();
  vi.useRealTimers();
});
