/*
 * Follows a line to a cell and one to a NaN position, capped at 100 visits in case it never ends.
 */
import { expect, test } from 'vitest';
import { VisitLineCells } from './cellLine';

test.each([
  ['to a cell', { x: 3, y: 1 }, true, 4],
  ['to a position that a table lacks', { x: Number.NaN, y: 1 }, false, 0],
])('a line %s ends', (_, to, isComplete, count) => {
  let visited = 0;
  expect(VisitLineCells({ x: 0, y: 0 }, to, () => ++visited < 100)).toBe(isComplete);
  expect(visited).toBe(count);
});
