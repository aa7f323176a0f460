/*
 * Pins down the conversions between pixels and cells, the three ways of finding a direction or
 * bearing, and the decoding of paths. The tables sit close to the limits where a result changes.
 * Note the sign of y: it grows downward on the map but upward in the scene, so the same difference
 * gives opposite vertical directions in the two tables of directions.
 */
import { expect, test } from 'vitest';
import { Position } from '#engine/net/position';
import { MDirection } from './mDirection';
import { ToolMap } from './toolMap';

const { NONE, UP, RIGHT_UP, RIGHT, RIGHT_DOWN, DOWN, LEFT_DOWN, LEFT, LEFT_UP } = MDirection;

// The division is cut off toward zero: -49 / 50 is -0.98 and gives 0, while -50 gives -1.
test.each([
  [49, 50, 0, 1],
  [-1, -49, 0, 0],
  [-50, 0, -1, 0],
])('pixel %i, %i lies in cell %i, %i', (x, y, cx, cy) => {
  expect(ToolMap.PixPt2GridPt(x, y)).toEqual({ x: cx, y: cy });
  expect(ToolMap.Pos2GridPt(new Position(x, y))).toEqual({ x: cx, y: cy });
});

test('cells become pixels', () => {
  expect(ToolMap.GridPt2PixPt(2, 3)).toEqual({ x: 100, y: 150 });
  expect(ToolMap.GridPt2PixPt(2, 3, true)).toEqual({ x: 125, y: 175 });
  expect(ToolMap.ArrayGridPt2PixPt([[2, 3]])).toEqual([new Position(125, 175)]);
  expect(ToolMap.CalcEndPtByDir({ x: 5, y: 5 }, LEFT_UP, 3)).toEqual({ x: 2, y: 2 });
  expect(ToolMap.LerpPoint({ x: 0, y: 10 }, { x: 10, y: 0 }, 0.25)).toEqual({ x: 2.5, y: 7.5 });
});

// A direction changes at 22.5° and 67.5°. 10, 4 rises by 21.8° and is still level, 10, 5 by 26.6°
// and is diagonal; 1, 3 has 71.6° and counts as vertical.
test.each([
  [10, 4, RIGHT],
  [10, -5, RIGHT_UP],
  [10, 5, RIGHT_DOWN],
  [-10, 5, LEFT_DOWN],
  [-10, -5, LEFT_UP],
  [-10, 4, LEFT],
  [1, 3, DOWN],
  [-1, -3, UP],
  [0, 3, DOWN],
  [0, 0, NONE],
])('by slope on the map, %i, %i is direction %i', (x, y, dir) => {
  expect(ToolMap.CalcDirSlant(0, 0, x, y)).toBe(dir);
  expect(ToolMap.CalcDirSlant({ x: 0, y: 0 }, { x, y })).toBe(dir);
});

// This holds for the form with points: both y become 2, which leaves a level line. The form with
// four numbers keeps the fractions, so 0.1 across and 0.6 down is DOWN.
test('between two points only whole pixels count', () => {
  expect(ToolMap.CalcDirSlant({ x: 3.9, y: 2.2 }, { x: 5.7, y: 2.8 })).toBe(RIGHT);
  expect(ToolMap.CalcDirSlant(3.9, 2.2, 4, 2.8)).toBe(DOWN);
});

// -10, 1 and -10, -1 lie on either side of the jump from 180° to -180°, and both must be LEFT.
// Equal points have the angle 0 and so give RIGHT, not NONE.
test.each([
  [0, 0, RIGHT],
  [10, 0, RIGHT],
  [10, 10, RIGHT_UP],
  [0, 10, UP],
  [-10, 10, LEFT_UP],
  [-10, 1, LEFT],
  [-10, -1, LEFT],
  [-10, -10, LEFT_DOWN],
  [0, -10, DOWN],
  [10, -10, RIGHT_DOWN],
])('by angle in the scene, %i, %i is direction %i', (x, y, dir) => {
  expect(ToolMap.CalcDirByAngle(0, 0, x, y)).toBe(dir);
});

test.each([
  [0, -1, 0],
  [1, 0, 90],
  [0, 1, 180],
  [-1, 0, 270],
  [-1, -1, 315],
  [0, 0, 90],
])('the bearing of %i, %i is %i', (x, y, bearing) => {
  expect(ToolMap.GetAngle360(0, 0, x, y)).toBe(bearing);
});

test('distances', () => {
  expect(ToolMap.CalcDistance({ x: 1, y: 1 }, { x: 4, y: 5 })).toBe(5);
  expect(ToolMap.CalcDistanceRect({ x: 1, y: 1 }, { x: 2, y: 0 })).toBe(1);
});

// 99 is 3 * 32 + 3: three cells in direction 3, right and down, from cell 2, 1 to 5, 4, whose
// middle is 275, 225. The code 2 then leads two cells up. 64 has the length 0 and yields the
// middle of the starting cell.
test.each([
  [
    [99, 2],
    [
      { x: 275, y: 225 },
      { x: 275, y: 125 },
    ],
  ],
  [[64], [{ x: 125, y: 75 }]],
  [[], null],
  [[99, -1], null],
])('the steps %j from cell 2, 1 lead over %j', (codes, way) => {
  expect(ToolMap.PathToWay(codes, new Position(130, 70))).toEqual(way);
});
