/*
 * Checks which map chunks are requested, shown and removed while the look target moves over a map
 * of 5000 by 5120 pixels with chunks of 1024. No picture is loaded: a spy collects the arguments
 * of LoadImage, and a test answers them when it likes, by calling complete or error on the owner.
 * Time is a variable, too. MMapChunk keeps its state between tests, so each one begins with
 * ChangeMap and ends with Clear.
 */
import { patch } from '../../../test/patch.ts';
import '#platform/headless';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { LoadMgr, LoadPriority_Common } from '#engine/loader/loadMgr';
import { ToolBase } from '#engine/tool/toolBase';
import { Node } from '#platform/node';
import { winSize } from '#platform/winSize';
import { SnakeTras } from './chunkOrder';
import { MMapChunk } from './mapChunk';

type Request = [
  url: string,
  owner: { bDispose: boolean },
  priority: number,
  args: { complete: (data: unknown) => void; error: () => void },
];

const texture = { width: 1024, height: 1024, retain: vi.fn(), release: vi.fn(), source: {} };
let requests: Request[] = [];
let now = 100_000;

/**
 * Keeps the column and row of a URL: what follows "jx_", without the last four characters.
 */
const RequestedChunks = () => requests.map(([url]) => url.slice(url.indexOf('jx_') + 3, -4));
const CompleteRequests = () => requests.forEach(([, owner, , { complete }]) => complete.call(owner, texture));

/**
 * Returns only the chunks that this move requests. The y of the tests grows downwards, so it is
 * negated for the target.
 */
function LookAt(x: number, y: number): string[] {
  requests = [];
  MMapChunk.SetLookTarget({ x, y: -y });
  MMapChunk.OnFrame();
  return RequestedChunks();
}

beforeEach(() => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.spyOn(ToolBase, 'GetTimer').mockImplementation(() => now);
  vi.spyOn(LoadMgr, 'LoadImage').mockImplementation(((...request: Request) => void requests.push(request)) as never);
  // Some tests resize the window, so each one starts by setting it again.
  patch(winSize, { width: 1280, height: 720 });
  requests = [];
  MMapChunk.Init(new Node(), new Node());
  MMapChunk.ChangeMap(7, 5000, 5120, 1024, 1024);
  MMapChunk.bLoadChunkLock = false;
});

afterEach(() => {
  MMapChunk.Clear();
  vi.restoreAllMocks();
});

test('chunks are visited in a clockwise spiral from the middle', () => {
  const order: string[] = [];
  // The legs take 1, 1, 2, 2 and 3 steps: up to 54, right to 64, down to 66, left to 46, then up
  // past 44, where 43 is outside and skipped.
  SnakeTras(5, 5, { minX: 4, minY: 4, maxX: 6, maxY: 6 }, (x, y) => order.push(`${x}${y}`));
  expect(order.join(' ')).toBe('55 54 64 65 66 56 46 45 44');
});

test('only chunks around the view are requested, once, and none outside the map', () => {
  expect([MMapChunk.nMaxWidthNum, MMapChunk.nMaxHeightNum]).toEqual([5, 5]);
  // Around this point the window spans x 2360 to 3640 and y 1640 to 2360, which is columns 2 and 3
  // and rows 1 and 2.
  expect(LookAt(3000, 2000)).toEqual(['2_1', '3_1', '3_2', '2_2']);
  expect(LookAt(3001, 2001)).toEqual([]);
  // The view stops at the map's edge: from x 0 to 1280 it reaches column 1, while a window centred
  // on 0 would end at 640.
  expect(LookAt(0, 0)).toEqual(['0_0', '1_0']);
  expect(LookAt(99999, 99999).sort()).toEqual(['3_4', '4_4']);
  patch(winSize, { width: 2600 });
  expect(LookAt(99999, 99999).length).toBeGreaterThan(0);
});

test('chunks outside the view wait for those in it, until the window grows', () => {
  // The window spans y 2140 to 2860, all within row 2. Row 1 ends 92 pixels above it, near enough
  // to be requested, but with another priority.
  LookAt(2300, 2500);
  const urgentChunks = requests.filter(([, , priority]) => priority === LoadPriority_Common);
  expect(urgentChunks.map(([url]) => url.slice(-7, -4)).sort()).toEqual(['1_2', '2_2']);
  expect(RequestedChunks()).toContain('1_1');
  const load = vi.spyOn(LoadMgr, 'LoadIntoView').mockImplementation(() => {});
  // With this height the view begins at y 1850 and so reaches into row 1.
  patch(winSize, { height: 1300 });
  MMapChunk.LoadView();
  expect(load).toHaveBeenCalledWith(expect.stringContaining('jx_1_1'));
});

test('chunks in view are shown as soon as they have loaded, the others one a frame', () => {
  const shownCount = () => MMapChunk.oShowLayer.children.length;
  LookAt(2300, 2500);
  CompleteRequests();
  const counts = [shownCount()];
  for (let frames = 0; frames < 2; frames++) {
    MMapChunk.OnFrame();
    counts.push(shownCount());
  }
  // Two of the four chunks are in view and appear at once, the other two in one frame each.
  expect(counts).toEqual([2, 3, 4]);
});

test('pictures that load after the map was left are not shown', () => {
  LookAt(3000, 2000);
  const late = requests;
  MMapChunk.Clear();
  requests = late;
  CompleteRequests();
  expect(MMapChunk.oShowLayer.children.length).toBe(0);
  expect(LookAt(3000, 2000)).toEqual([]);
});

test('far chunks are removed after a while, near ones stay, and missing ones are requested again', () => {
  LookAt(700, 500);
  CompleteRequests();
  expect(MMapChunk.oShowLayer.children.map(({ x, y }) => [x, y])).toContainEqual([1024, 0]);
  const first = requests.map(([, owner]) => owner);
  // The view now begins at x 1160, so chunk 0_0 has left it, but no time has passed yet.
  LookAt(1800, 500);
  expect(first.some(({ bDispose }) => bDispose)).toBe(false);
  now += 7000;
  LookAt(4300, 4500);
  expect(first.every(({ bDispose }) => bDispose)).toBe(true);
  expect(MMapChunk.oShowLayer.children.length).toBe(0);
  for (const [, owner, , { error }] of requests) error.call(owner);
  LookAt(2500, 4500);
  expect(LookAt(4300, 4500).length).toBeGreaterThan(0);
});

test('a map smaller than a chunk has no picture', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  // The width of 1000 is below one chunk, which makes both counts 0, although the height would
  // hold four.
  MMapChunk.ChangeMap(8, 1000, 5000, 1024, 1024);
  expect([MMapChunk.nMaxWidthNum, MMapChunk.nMaxHeightNum, LookAt(500, 500).length]).toEqual([0, 0, 0]);
  expect(error).toHaveBeenCalled();
});
