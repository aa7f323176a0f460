import { createCanvas, GlobalFonts, Image } from '@napi-rs/canvas';

// PixiJS asks for it while it loads, and Node 20 has none.
globalThis.navigator ??= { userAgent: 'node' } as Navigator;
const { DOMAdapter } = await import('pixi.js');

/** The scene graph without a browser: everything but drawing works in Node, for tests that take milliseconds. */
DOMAdapter.set({
  createCanvas: (width = 1, height = 1) => createCanvas(width, height) as never,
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
