// PixiJS reads `navigator` while it loads, and Node 20 has none.
globalThis.navigator ??= { userAgent: 'node' } as Navigator;
