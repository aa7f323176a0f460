import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { basename } from 'node:path';
import { expect, test } from 'vitest';
import { noticesFor, packagesIn } from './notices.ts';

test('the notices name version and licence of each bundled package and of the font, and a missing licence fails', () => {
  const packages = packagesIn([
    '/game/src/main.ts',
    'C:\\game\\node_modules\\pixi.js\\lib\\index.mjs',
    '/game/node_modules/pixi.js/lib/app.mjs',
    '/game/node_modules/@xmldom/xmldom/lib/index.js',
    '/game/node_modules/a/node_modules/@b/c/index.js',
    '\0rolldown/runtime.js',
  ]);
  expect(packages).toEqual(['@xmldom/xmldom', 'a/node_modules/@b/c', 'pixi.js']);

  const text = noticesFor(['pixi.js']);
  expect(text).toMatch(/\npixi\.js 8\.\d+\.\d+ \(MIT\)\n\nThe MIT License/);
  expect(text).toMatch(/LXGW WenKai.*dfpyuanw7.*\n\nCopyright 2021-2023 LXGW[^=]*\n-+\nSIL OPEN FONT LICENSE/);

  const folder = mkdtempSync('node_modules/.no-licence-');
  writeFileSync(`${folder}/package.json`, '{ "name": "bare", "version": "1.0.0", "license": "MIT" }');
  try {
    expect(() => noticesFor([basename(folder)])).toThrow('bare 1.0.0 has no licence text');
  } finally {
    rmSync(folder, { recursive: true });
  }
});
