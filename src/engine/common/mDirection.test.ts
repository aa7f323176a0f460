/*
 * Checks the arithmetic of the eight directions, where y grows downward, so a negative step in y
 * goes up.
 */
import { expect, test } from 'vitest';
import { MDirection } from './mDirection';

const { NONE, UP, RIGHT_UP, RIGHT, RIGHT_DOWN, DOWN, LEFT_DOWN, LEFT, LEFT_UP } = MDirection;

test.each([
  [0, 0, NONE],
  [0, -9, UP],
  [1, -9, RIGHT_UP],
  [1, 0, RIGHT],
  [1, 9, RIGHT_DOWN],
  [0, 1, DOWN],
  [-1, 9, LEFT_DOWN],
  [-1, 0, LEFT],
  [-1, -9, LEFT_UP],
])('by signs, a step of %i, %i goes to %i', (x, y, dir) => {
  expect(MDirection.GetDir(5, 5, 5 + x, 5 + y)).toBe(dir);
});

// A remainder keeps its sign in JavaScript, hence the added 8: 1 turned by -3 is (1 - 3 + 8) % 8 =
// 6. For 18 the remainder is 2, which takes 3 to 5.
test.each([
  [1, -3, 6],
  [7, 1, 0],
  [0, -8, 0],
  [3, 18, 5],
  [NONE, 2, NONE],
])('%i turned by %i is %i', (dir, off, turned) => {
  expect(MDirection.GetOffDir(dir, off)).toBe(turned);
});

test('opposites and validity', () => {
  expect([MDirection.GetObDir(7), MDirection.GetObDir(0)]).toEqual([3, 4]);
  expect([undefined, null, NONE, 0, 7, 8].map(MDirection.IsValid)).toEqual([false, false, false, true, true, false]);
});
