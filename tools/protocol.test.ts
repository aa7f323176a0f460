import { execFileSync } from 'node:child_process';
import { expect, test } from 'vitest';
import { readPage, withLists } from './protocolPage.ts';

test('the printed protocol says of each table what it is for', () => {
  const args = ['--import', 'tsx', 'tools/protocol.ts'];
  const { tables } = JSON.parse(execFileSync(process.execPath, args, { encoding: 'utf8', maxBuffer: 1 << 26 }));
  expect(tables.length).toBeGreaterThan(0);
  expect(tables.filter(({ about }: { about?: string }) => !about)).toEqual([]);
});

test('docs/protocol.md has what the declarations say about messages: tools/protocolPage.ts writes it', () => {
  const page = readPage();
  expect(withLists(page)).toBe(page);
});
