/*
 * Checks the helpers that add, delete and shuffle elements, all of which change the given list
 * itself.
 */
import { expect, test } from 'vitest';
import { AddArrayElement, DelArrayElement, Shuffle } from './arrayUtil';

test('elements are added once, and removed one at a time', () => {
  const list = ['a', 'b', 'a'];
  expect([AddArrayElement(list, 'b'), AddArrayElement(list, 'c')]).toEqual([false, true]);
  // Just the first "a" goes: a, b, a, c becomes b, a, c.
  expect([DelArrayElement(list, 'a'), DelArrayElement(list, 'x')]).toEqual([true, false]);
  expect(list).toEqual(['b', 'a', 'c']);
});

test('a shuffle is in place, loses nothing and favours no order', () => {
  const counts = new Map<string, number>();
  for (let i = 0; i < 6000; i++) {
    const list = [1, 2, 3];
    expect(Shuffle(list)).toBe(list);
    counts.set(list.join(''), (counts.get(list.join('')) ?? 0) + 1);
  }
  expect([...counts.keys()].sort()).toEqual(['123', '132', '213', '231', '312', '321']);
  // Each of the 6 orders is expected 1000 times, with a standard deviation of about 29, so chance
  // hardly ever reaches 200.
  for (const count of counts.values()) expect(Math.abs(count - 1000)).toBeLessThan(200);
  expect(Shuffle([])).toEqual([]);
});
