/*
 * Tests the map grid all the way from the bytes of a map file to areas, paths, flights and objects
 * on cells. Most maps are drawn as rows of letters, packed into bits and written as a file, so the
 * tests go through the file reader and LoadMap as well. MMapGrid is one shared object: whatever a
 * test loads, blocks or marks stays until the next load or Clear, so it is emptied before each
 * test, and the order of calls within a test matters.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { BinStream } from '#engine/net/binStream';
import { Fq } from '#engine/tool/fq';
import type { GridMark } from './gridMarks';
import { MMapGrid } from './mapGrid';

interface Planes {
  walkableBits?: number[];
  coverBits?: number[];
  safeBits?: number[];
  effectBytes?: number[];
}

function CreateMapFile(
  { walkableBits = [], coverBits = [], safeBits = [], effectBytes = [] }: Planes,
  version = 20141228,
  tail: number[] = [],
) {
  const stream = new BinStream();
  stream.WriteInt(version);
  stream.WriteInt(77);
  // The fourth plane, the cells that can be jumped over, is empty here. Its length must be written
  // all the same, or the reader would take the effects for it.
  for (const plane of [walkableBits, coverBits, safeBits, [], effectBytes]) {
    stream.WriteInt(plane.length);
    stream.WriteBytes(plane);
  }
  for (const value of tail) stream.WriteInt(value);
  return stream.Bytes();
}

/** A map drawn with letters: `#` is a wall. */
function LoadDrawnMap(...rows: string[]) {
  // Filled up with walls to whole bytes, since the match below drops a last group of fewer than
  // eight. 12 cells become 16; the 4 added ones lie outside the grid.
  const bits = rows.join('').padEnd(Math.ceil(rows.join('').length / 8) * 8, '#');
  const walkableBits = bits
    .match(/.{8}/g)!
    .map((eight) => Number.parseInt([...eight].map((cell) => (cell === '#' ? '0' : '1')).join(''), 2));
  MMapGrid.LoadMap(1, rows[0].length * 50, rows.length * 50, CreateMapFile({ walkableBits }));
}

const LoadOpenMap = (size: number) => LoadDrawnMap(...Array<string>(size).fill('.'.repeat(size)));
const at = (x: number, y: number) => ({ x, y });

beforeEach(() => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  MMapGrid.NO_BLOCK = false;
  MMapGrid.Clear();
});

test('cell types are read from the file; cells that it lacks are blocked', () => {
  const effectBytes = [0, 3, 0xfc, 1];
  // The map has 7 columns, so index 7 begins the second row, and the highest bit of a second byte
  // is cell 8, at (1, 1). Of the effects, bit 1 means water and bit 2 waterless; 0xfc has neither.
  const planes = {
    walkableBits: [0b01110000, 0b10000000],
    coverBits: [0b01000000],
    safeBits: [0, 0b10000000],
    effectBytes,
  };
  MMapGrid.LoadMap(5, 301, 150, CreateMapFile(planes));
  expect([MMapGrid.GetGridWidth(), MMapGrid.GetGridHeight()]).toEqual([7, 3]);
  expect([0, 1, 2, 3].map((x) => MMapGrid.GridIsWork(x, 0))).toEqual([false, true, true, true]);
  expect([MMapGrid.GridIsWork(1, 1), MMapGrid.GridIsWork(2, 1)]).toEqual([true, false]);
  expect([MMapGrid.GridIsSafeable(1, 1), MMapGrid.GridIsSafeable(1, 0)]).toEqual([true, false]);
  expect([MMapGrid.GridIsCov(1, 0), MMapGrid.GridIsCov(2, 0)]).toEqual([true, false]);
  expect([1, 2, 3].map((x) => [MMapGrid.GridIsWater(x, 0), MMapGrid.GridIsWaterless(x, 0)])).toEqual([
    [true, true],
    [false, false],
    [true, false],
  ]);
  expect(MMapGrid.GridIsFly(6, 2)).toBe(true);
  // Without the check of the borders, (7, 0) would be read as index 7, the first cell of the next
  // row.
  for (const [x, y] of [
    [-1, 0],
    [7, 0],
    [0, 3],
  ])
    expect([MMapGrid.Type(x, y), MMapGrid.GridIsBAR(x, y), MMapGrid.GridIsStop(x, y)]).toEqual([0, true, true]);
  MMapGrid.Clear();
  expect([MMapGrid.GridIsWork(1, 0), MMapGrid.IsClear()]).toEqual([false, true]);
});

test('areas with sounds are logged, whatever else follows in the file, and only for tagged files', () => {
  const log = vi.spyOn(Fq, 'Log').mockImplementation(() => {});
  // Read in turn: tag 1 skips its 4 bytes, the 9; tag 3 without data counts; tag 9 is unknown, so
  // only its header is passed; tag 3 with 4 bytes counts again; the last one claims 40 bytes where
  // none are left, which ends the reading. That makes two areas.
  const tail = [(1 << 24) | 4, 9, 3 << 24, 9 << 24, (3 << 24) | 4, 0, (3 << 24) | 40];
  MMapGrid.LoadMap(1, 50, 50, CreateMapFile({}, 20141228, tail));
  expect(log.mock.calls).toEqual([['此地图有音效：77'], ['此地图有音效：77']]);
  MMapGrid.LoadMap(1, 50, 50, CreateMapFile({}, 1, tail));
  expect(log).toHaveBeenCalledTimes(2);
  log.mockRestore();
});

test('damaged files leave cells blocked', () => {
  const bytes = CreateMapFile({ walkableBits: [255, 255] });
  // 13 bytes hold the version, the id, the length and one of the two bytes promised. Its 8 cells
  // fill two rows of four; (0, 2) is index 8 and has no data.
  MMapGrid.LoadMap(1, 200, 200, bytes.slice(0, 13));
  expect([MMapGrid.GridIsWork(3, 1), MMapGrid.GridIsWork(0, 2)]).toEqual([true, false]);
  MMapGrid.LoadMap(1, 200, 200, new Uint8Array([1, 1, 1, 1, 0, 0, 0, 0, 255, 255, 255, 255, 9]));
  expect(MMapGrid.GridIsWork(0, 0)).toBe(false);
});

test('areas are connected by sides, not by corners', () => {
  LoadDrawnMap('..#.', '##..', '.#..');
  const same = (x: number, y: number, toX: number, toY: number) => MMapGrid.IsSameConnectType(at(x, y), at(toX, toY));
  expect([same(0, 0, 1, 0), same(3, 0, 2, 2), same(0, 0, 3, 0), same(0, 2, 0, 0)]).toEqual([true, true, false, false]);
  // Both cells have the region -1, as they lie outside. Equal numbers aren't enough.
  expect(same(-1, 0, -1, 0)).toBe(false);
  // Must be set before the load, which reads it. All six cells then form a single area.
  MMapGrid.NO_BLOCK = true;
  LoadDrawnMap('#.#', '#.#');
  expect([...MMapGrid.aConnectType]).toEqual([2, 2, 2, 2, 2, 2]);
});

test('paths are the shortest, also in repeated searches on the same grid', () => {
  LoadDrawnMap('.....', '.###.', '...#.', '##.#.', '.....');
  for (let i = 0; i < 3; i++) {
    // The way below the wall takes 6 steps, so 7 cells with the start; the way over the top row
    // takes 10. One path finder serves all searches on a map, so nothing may be left behind by the
    // search before.
    const path = MMapGrid.FindPaths(at(2, 2), at(4, 2))!;
    expect([path.length, path[0], path.at(-1)]).toEqual([7, [2, 2], [4, 2]]);
    path.forEach(([x, y], k) => {
      expect(MMapGrid.GridIsWork(x, y)).toBe(true);
      if (k) expect(Math.abs(x - path[k - 1][0]) + Math.abs(y - path[k - 1][1])).toBe(1);
    });
  }
  expect(MMapGrid.FindPaths(at(0, 0), at(0, 0))).toEqual([[0, 0]]);
});

test('the search finds the same lengths in mazes as a flood fill', () => {
  let seed = 7;
  const chance = () => (seed = (seed * 16807) % 2147483647) / 2147483647;
  for (let round = 0; round < 40; round++) {
    const size = 12;
    LoadDrawnMap(
      ...Array.from({ length: size }, () => Array.from({ length: size }, () => (chance() < 0.35 ? '#' : '.')).join('')),
    );
    const steps = new Map([['0,0', 0]]);
    // The loop over a Map also visits entries that are added meanwhile, in order of insertion, so
    // the map is the queue of the flood fill, too. The start is in it even if it is a wall, since
    // a path may begin on a blocked cell.
    for (const [key, count] of steps) {
      const [x, y] = key.split(',').map(Number);
      for (const [dx, dy] of [
        [0, 1],
        [1, 0],
        [0, -1],
        [-1, 0],
      ]) {
        const next = `${x + dx},${y + dy}`;
        if (MMapGrid.GridIsWork(x + dx, y + dy) && !steps.has(next)) steps.set(next, count + 1);
      }
    }
    for (let x = 0; x < size; x++)
      for (let y = 0; y < size; y++)
        expect(MMapGrid.AstarFindPath(0, 0, x, y).length).toBe((steps.get(`${x},${y}`) ?? -1) + 1);
  }
});

test('an invalid target gives null, one without a path an empty list', () => {
  LoadDrawnMap('...#.', '...##', '.....', '.....');
  expect(MMapGrid.FindPaths(at(0, 0), at(9, 0))).toBeNull();
  expect(MMapGrid.FindPaths(at(0, 0), at(4, 0))!.at(-1)).toEqual([2, 0]);
  LoadDrawnMap(`.${'.'.repeat(3)}${'#'.repeat(20)}.`);
  // 20 walls are too many to find a replacement for the target, and as a single free cell it is
  // boxed in: null. Below, it has a free neighbour, so only its area rules it out: an empty list.
  expect(MMapGrid.FindPaths(at(0, 0), at(24, 0))).toBeNull();
  LoadDrawnMap(`.${'.'.repeat(3)}${'#'.repeat(20)}..`);
  expect(MMapGrid.FindPaths(at(0, 0), at(24, 0))).toEqual([]);
});

test('a blocked target is replaced by a cell that can be reached, on the near side first', () => {
  LoadDrawnMap('.....', '.###.', '.###.', '.###.', '.....');
  expect(MMapGrid.FixBlockPoint(at(2, 4), at(2, 3))).toEqual(at(2, 4));
  expect(MMapGrid.FixBlockPoint(at(2, 0), at(2, 1))).toEqual(at(2, 0));
  expect(MMapGrid.FixBlockPoint(at(0, 0), at(2, 2))).toEqual(at(0, 0));
  expect(MMapGrid.FixBlockPoint(at(0, 0), at(-3, 1))).toEqual(at(-3, 1));
  MMapGrid.aGridsDynamic[4] = 1;
  expect(MMapGrid.GridIsWork(4, 0)).toBe(false);
  expect(MMapGrid.FixBlockPoint(at(0, 0), at(4, 0))).toEqual(at(4, 0));
});

test('the nearest free cell is searched in eight directions', () => {
  LoadDrawnMap(`.${'#'.repeat(30)}`);
  // To the left, a free cell is found 12 cells away but not 13, and then the point is returned
  // unchanged. To the right, 13 cells, from 17 to 30, are still within reach.
  expect(MMapGrid.FixBlockPoint2(at(13, 0))).toEqual(at(13, 0));
  expect(MMapGrid.FixBlockPoint2(at(12, 0))).toEqual(at(0, 0));
  LoadDrawnMap(`${'#'.repeat(30)}.`);
  expect(MMapGrid.FixBlockPoint2(at(17, 0))).toEqual(at(30, 0));
});

test('a single free cell is boxed in, unless it is the start', () => {
  LoadDrawnMap('.####', '#####', '##.##', '#####', '###..');
  expect(MMapGrid.TestTargetBound(at(2, 2), at(0, 0))).toBe(true);
  expect(MMapGrid.TestTargetBound(at(2, 2), at(2, 2))).toBe(false);
  // The free cells (0, 0) and (2, 2) touch this one only at its corners, which opens no way.
  expect(MMapGrid.TestTargetBound(at(1, 1), at(4, 4))).toBe(true);
  expect(MMapGrid.TestTargetBound(at(4, 4), at(0, 0))).toBe(false);
});

test('a flight follows the straight line up to its greatest distance and the edge of the map', () => {
  LoadOpenMap(30);
  const line = Array.from({ length: 9 }, (_, x) => [x, 0]);
  expect(MMapGrid.FindFlyPath(at(0, 0), at(20, 0), 8)).toEqual(line);
  expect(MMapGrid.FindFlyPath(at(0, 0), at(20, 0), 0)).toEqual(line);
  expect(MMapGrid.FindFlyPath(at(0, 0), at(3, 1))).toEqual([
    [0, 0],
    [1, 0],
    [2, 1],
    [3, 1],
  ]);
  expect(MMapGrid.FindFlyPath(at(-1, 0), at(5, 0))).toEqual([]);
  expect(MMapGrid.FindFlyPath(at(28, 0), at(35, 0)).length).toBe(2);
});

const CreateMark = (gid: number, answers: Partial<Record<keyof GridMark, boolean>>) =>
  new Proxy({ gid } as GridMark, {
    // Every method answers with its flag, or with false if the test gives none; only gid is a
    // plain value.
    get: (mark, name: keyof GridMark) => (name === 'gid' ? mark.gid : () => !!answers[name]),
  });

test('cells that are blocked or covered for a while change neither areas nor paths', () => {
  LoadOpenMap(6);
  MMapGrid.SetDyBlock(3, 4, true);
  MMapGrid.SetDyCoving(2, 2, true);
  MMapGrid.SetDyBlock(0, -1, true);
  expect([MMapGrid.GridIsWork(3, 4), MMapGrid.IsSameConnectType(at(0, 0), at(3, 4))]).toEqual([false, true]);
  // Three cells mean that the path goes straight through the blocked (3, 4).
  expect([MMapGrid.AstarFindPath(3, 3, 3, 5).length, MMapGrid.GridIsCov(2, 2)]).toEqual([3, true]);
  MMapGrid.SetDyBlock(3, 4, false);
  expect(MMapGrid.GridIsWork(3, 4)).toBe(true);
  MMapGrid.ClearDyAllMark();
  expect(MMapGrid.GridIsCov(2, 2)).toBe(false);
});

test('an object on a cell may block it until it leaves or dies', () => {
  LoadOpenMap(12);
  const monster = CreateMark(1, { IsMonsterBlock: true, IsMonsterGrid: true });
  MMapGrid.AddMark(2, 2, monster);
  MMapGrid.AddMark(2, 2, monster);
  expect(MMapGrid.GetMark(2, 2)?.length).toBe(1);
  expect([MMapGrid.GridIsWork(2, 2), MMapGrid.GridIsWork(2, 2, false), MMapGrid.GridIsBAR(2, 2)]).toEqual([
    false,
    true,
    true,
  ]);
  expect([0, 1, 3].map((kinds) => MMapGrid.CheckMarkHaveObjcet(2, 2, true, kinds))).toEqual([false, false, true]);
  MMapGrid.SetMark(2, 2, 5, 2, monster);
  MMapGrid.SetMark(-1, 0, 6, 2, CreateMark(2, { IsMonsterBlock: true, IsDead: true }));
  expect([2, 5, 6].map((x) => MMapGrid.GridIsWork(x, 2))).toEqual([true, false, true]);
  MMapGrid.AddMark(9, 4, CreateMark(3, { IsTransGrid: true, IsTransBlock: true }));
  // The exit is 5 columns from the goal at column 4, which is too far, so it counts as blocked.
  // From column 5 it is 4 away, just near enough.
  expect([4, 5].map((goal) => MMapGrid.GridIsWorkWithTrans(9, 4, goal, 0))).toEqual([false, true]);
  LoadOpenMap(12);
  expect(MMapGrid.GridIsWork(5, 2)).toBe(true);
});
