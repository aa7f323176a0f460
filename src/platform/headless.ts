import { createRequire } from 'node:module';
import { createCanvas, GlobalFonts, Image } from '@napi-rs/canvas';

// PixiJS asks for it while it loads, and Node 20 has none.
globalThis.navigator ??= { userAgent: 'node' } as Navigator;
const { DOMAdapter } = await import('pixi.js');

const family = 'LXGW WenKai';
const file = '@fontsource/lxgw-wenkai/files/lxgw-wenkai-latin-700-normal.woff';

/** The game's own font, so that a text is equally wide on every machine. It is large: read only when one is measured. */
function readFont(): void {
  if (!GlobalFonts.has(family)) GlobalFonts.registerFromPath(createRequire(import.meta.url).resolve(file), family);
}

/** The scene graph without a browser: everything but drawing works in Node, for tests that take milliseconds. */
DOMAdapter.set({
  createCanvas: (width = 1, height = 1) => {
    readFont();
    return createCanvas(width, height) as never;
  },
  createImage: () => new Image() as never,
  getCanvasRenderingContext2D: () => class {} as never,
  getWebGLRenderingContext: () => class {} as never,
  getNavigator: () => ({ userAgent: 'node', gpu: null }),
  getBaseUrl: () => 'file:///',
  getFontFaceSet: () => null,
  fetch: (url, options) => fetch(url, options),
  parseXML: () => {
    throw new Error('no XML here');
  },
});

export { GlobalFonts };
