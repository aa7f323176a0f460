import { mkdtempSync, rmSync, utimesSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, relative } from 'node:path';
import { fileURLToPath } from 'node:url';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { hashOf, sourceChangeCount } from './sources.ts';

const folder = mkdtempSync(join(tmpdir(), 'sources-'));
afterAll(() => {
  vi.useRealTimers();
  rmSync(folder, { recursive: true });
});
beforeAll(() => void vi.useFakeTimers({ toFake: ['performance'] }));

let time = 1000;
function writeSource(name: string, text: string): void {
  writeFileSync(join(folder, name), text);
  utimesSync(join(folder, name), ++time, time);
  // Sources are only checked again after a moment.
  vi.advanceTimersByTime(1000);
}
const hashOfFile = (name: string) =>
  hashOf([relative(fileURLToPath(new URL('..', import.meta.url)), join(folder, name))]);

test.each([
  ['an import', 'brush.ts', true],
  ['an import over several lines of an import', 'ink.ts', true],
  ['a file that is loaded at run time', 'late.ts', true],
  ['an import of types', 'types.ts', false],
  ['another file', 'other.ts', false],
])('the hash changes only with files that the code depends on: %s', (_, changed, isNew) => {
  writeSource(
    'picture.ts',
    `import { a } from './brush.ts';\nimport type { T } from './types.ts';\nawait import('./late.ts');`,
  );
  writeSource('brush.ts', `export {\n  dip,\n  press,\n} from './ink';\n`);
  for (const name of ['ink.ts', 'late.ts', 'types.ts', 'other.ts']) writeSource(name, '1');
  const before = hashOfFile('picture.ts');
  writeSource(changed, '2');
  expect(hashOfFile('picture.ts') !== before).toBe(isNew);
  writeSource(changed, changed === 'brush.ts' ? `export {\n  dip,\n  press,\n} from './ink';\n` : '1');
  expect(hashOfFile('picture.ts')).toBe(before);
});

const drawing = `/** Draws a lamp. */\nexport const lamp = 'http://a//b'; // yellow\nconst text = \`\n// 1\n\`;\n`;
test.each([
  ['a comment above the code is reworded', 'Draws a lamp.', "Draws the lantern's light\n * at night.", false],
  ['a comment behind the code is reworded', 'yellow', "it's `red", false],
  ['a comment is deleted', '/** Draws a lamp. */\n', '', false],
  ['a string changes behind what looks like a comment', 'a//b', 'a//c', true],
  ['a line of a text changes that looks like a comment', '// 1', '// 2', true],
])('the hash changes with the code and not with comments: %s', (_, old, changed, isNew) => {
  writeSource('lamp.ts', drawing);
  const before = hashOfFile('lamp.ts');
  writeSource('lamp.ts', drawing.replace(old, changed));
  expect(hashOfFile('lamp.ts') !== before).toBe(isNew);
});

test('a source that was edited since this process started counts as changed, since its code here is older', () => {
  const countBefore = sourceChangeCount;
  writeSource('old.ts', '1');
  hashOfFile('old.ts');
  expect(sourceChangeCount).toBe(countBefore);
  writeFileSync(join(folder, 'edited.ts'), '1');
  hashOfFile('edited.ts');
  expect(sourceChangeCount).toBe(countBefore + 1);
});

test('a source that was edited after the code was bundled counts as changed', async () => {
  vi.stubEnv('CODE_READ_MS', '500000');
  vi.resetModules();
  const bundled = await import('./sources.ts');
  vi.unstubAllEnvs();
  for (const [name, modifiedSeconds] of [['before.ts', 499] as const, ['after.ts', 501] as const]) {
    writeFileSync(join(folder, name), '1');
    utimesSync(join(folder, name), modifiedSeconds, modifiedSeconds);
  }
  const countAfter = (name: string) => {
    bundled.hashOf([relative(fileURLToPath(new URL('..', import.meta.url)), join(folder, name))]);
    return bundled.sourceChangeCount;
  };
  expect([countAfter('before.ts'), countAfter('after.ts')]).toEqual([0, 1]);
});
