import { execFileSync } from 'node:child_process';
import { expect, test } from 'vitest';

test('the printed protocol says of each table what it is for', () => {
  const args = ['--import', 'tsx', 'tools/protocol.ts'];
  const { tables } = JSON.parse(execFileSync(process.execPath, args, { encoding: 'utf8', maxBuffer: 1 << 26 }));
  expect(tables.length).toBeGreaterThan(0);
  expect(tables.filter(({ about }: { about?: string }) => !about)).toEqual([]);
});
