/*
 * Checks the replacements for both array searches, with a match and without one.
 */
import { expect, test } from 'vitest';

test('browsers without findLast and findLastIndex get them', async () => {
  // Must precede the import: the module adds only what is missing when it runs.
  for (const name of ['findLast', 'findLastIndex']) Reflect.deleteProperty(Array.prototype, name);
  await import('./findLast');
  const list = [5, 6, 7, 8];
  const isOdd = (value: number) => value % 2 === 1;
  const isNegative = (value: number) => value < 0;
  expect([list.findLast(isOdd), list.findLastIndex(isOdd)]).toEqual([7, 2]);
  expect([list.findLast(isNegative), list.findLastIndex(isNegative)]).toEqual([undefined, -1]);
});
