import { expect, test } from 'vitest';
import { Walk } from './walk.ts';

const corner = new Walk(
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
  expect(corner.at(now)).toEqual(place);
  expect(corner.ahead(now)).toHaveLength(left);
});

test('the nearest point of a way lies on it', () => {
  expect(corner.nearest({ x: 40, y: 30 })).toEqual({ x: 40, y: 0 });
  expect(corner.nearest({ x: 130, y: 70 })).toEqual({ x: 100, y: 50 });
  expect(Walk.standing({ x: 7, y: 8 }, 0).nearest({ x: 0, y: 0 })).toEqual({ x: 7, y: 8 });
});
