/*
 * Checks that a text doesn't keep drawing from a destroyed page of letters.
 */
import './headless';
import { expect, test } from 'vitest';
import type { DrawnView } from './drawn';
import { registerFont } from './fonts';
import { refreshGlyphs } from './glyphs';
import { Text } from './text';

// `registerFont` raises the version, and `refreshGlyphs` raises it again while destroying the
// pages, so a layout made in between counts as outdated.
test('a text that is laid out before the first frame with a new font is laid out again for that frame', () => {
  refreshGlyphs(1);
  const text = new Text('江湖');
  registerFont('own.ttf', 'monospace');
  text.layOut();
  refreshGlyphs(1);
  text.layOut();
  const [letters] = (text.view as DrawnView).drawables;
  expect(letters.texture.source.destroyed).toBe(false);
});
