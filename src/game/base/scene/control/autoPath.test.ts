import { expect, test } from 'vitest';
import { SmoothPath } from './smoothPath';
import { ReadTaskPath } from './taskPath';

const at = (x: number, y: number) => ({ x, y });

test('a smooth path has only the corners that a straight line cannot skip', () => {
  const wall = (cell: { x: number; y: number }) => !(cell.x === 2 && cell.y < 3);
  const way = [at(0, 0), at(0, 1), at(0, 2), at(0, 3), at(1, 3), at(2, 3), at(3, 3), at(4, 3), at(4, 2), at(4, 1)];
  const smooth = SmoothPath(way, wall);
  expect(smooth[0]).toEqual(at(0, 0));
  expect(smooth.at(-1)).toEqual(at(4, 1));
  expect(smooth.length).toBeLessThan(6);
  expect(SmoothPath(way, () => true)).toEqual([at(0, 0), at(4, 1)]);
  expect(SmoothPath([at(1, 1), at(1, 2)], wall)).toEqual([at(1, 1), at(1, 2)]);
});

test("a quest's route begins with the step that is still ahead", () => {
  const text = '[[1001,[0,[12,40],3,[20,44]]],[1002,[0,[5,9]]]]';
  const steps = (map: number, x: number, y: number) =>
    ReadTaskPath(text, map, at(x, y))?.map(({ mapId, moveType, pos }) => [mapId, moveType, pos.x, pos.y]);
  expect(steps(1001, 5, 40)).toEqual([
    [1001, 0, 12, 40],
    [1001, 3, 20, 44],
    [1002, 0, 5, 9],
  ]);
  // Past the first step, and on the second.
  expect(steps(1001, 21, 45)).toEqual([
    [1001, 3, 20, 44],
    [1002, 0, 5, 9],
  ]);
  expect(steps(1002, 5, 9)).toEqual([]);
  expect([ReadTaskPath(null, 1001, at(0, 0)), ReadTaskPath('', 1001, at(0, 0))]).toEqual([null, null]);
});
