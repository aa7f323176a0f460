/*
 * Bundles a tiny two-module program with a source map, lets it throw, and checks that the stack in
 * a report leads back to the source lines and that only foreign versions are returned.
 */
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { runInThisContext } from 'node:vm';
import { buildSync } from 'esbuild';
import { afterAll, expect, test } from 'vitest';
import { locateFaults, otherVersions } from './fault.ts';

const folder = mkdtempSync(join(tmpdir(), 'fault-'));
afterAll(() => rmSync(folder, { recursive: true }));

test('a report names the lines of the source, and which faults are of another release', () => {
  mkdirSync(join(folder, 'src'));
  writeFileSync(
    join(folder, 'src/boat.ts'),
    'export function sail(wind: number) {\n\n  throw new Error(String(wind));\n}\n',
  );
  writeFileSync(join(folder, 'src/main.ts'), "import { sail } from './boat';\n\nsail(Math.random());\n");
  buildSync({
    entryPoints: [join(folder, 'src/main.ts')],
    outfile: join(folder, 'maps/index.js'),
    bundle: true,
    minify: true,
    sourcemap: 'external',
  });
  writeFileSync(join(folder, 'release.json'), '{"version":"2026.12"}');
  let stack = '';
  try {
    // The URL becomes the file name in the stack, and its last part, index.js, leads to
    // maps/index.js.map.
    runInThisContext(readFileSync(join(folder, 'maps/index.js'), 'utf8'), 'http://127.0.0.1:8/index.js');
  } catch (error) {
    stack = (error as Error).stack!;
  }
  // Of the two versions, 2026.12 equals that in release.json and is left out.
  const report = `2026-12-30T02:50:13.000Z Client 2026.11, engine 1.0\nuncaught: ${stack}\nClient 2026.12, engine 1.0\n`;
  expect(locateFaults(report, folder)).toMatch(/\(src\/boat\.ts:3\)[\s\S]*src\/main\.ts:3/);
  expect(otherVersions(report, folder)).toEqual(['2026.11']);
});
