import { expect, test } from 'vitest';
import { Walk } from './walk.ts';

const walkAroundCorner = new Walk(
  [
    { x: 0, y: 0 },
    { x: 100, y: 0 },
    { x: 100, y: 50 },
  ],
  100,
  1000,
);

test.each([
  [900, { x: 0, y: 0 }, 2],
  [1500, { x: 50, y: 0 }, 2],
  [2000, { x: 100, y: 0 }, 1],
  [2250, { x: 100, y: 25 }, 1],
  [9000, { x: 100, y: 50 }, 0],
])('at %i ms a walker is at %o, with %i points ahead', (now, place, left) => {
  expect(walkAroundCorner.positionAt(now)).toEqual(place);
  expect(walkAroundCorner.pointsAhead(now)).toHaveLength(left);
});

test.each([
  [{ x: 40, y: 30 }, 1000, { x: 40, y: 0 }],
  [{ x: 130, y: 70 }, 1000, { x: 100, y: 50 }],
  [{ x: 40, y: 30 }, 1700, { x: 70, y: 0 }],
  [{ x: 0, y: 0 }, 9000, { x: 100, y: 50 }],
])('nearest to %o, of what lay ahead at %i ms, is %o', (place, since, nearest) => {
  expect(walkAroundCorner.nearestPointAhead(place, since)).toEqual(nearest);
});
