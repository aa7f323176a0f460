/*
 * Tests how an object is moved along its points by runs, jumps, flights and falls. A Walker takes
 * the place of the object: the rule sets its position, height and scale and calls it back, and it
 * records the calls in order. Time is never real. A movement begins at what the mocked GetTimer
 * returns, and each OnFrame is given the time up to which to move, so a test that starts a second
 * movement later usually sets the mock anew. Points are given in map coordinates, with y
 * downwards, while the walker's own y is negative.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { EnumActionType } from '#engine/animation/animationDefine';
import { Fq } from '#engine/tool/fq';
import { ToolBase } from '#engine/tool/toolBase';
import type { Point } from '#platform/point';
import { MMoveRule } from './moveRule';

const { RUN, JUMP, JUMP_FLY, JUMP_SKY2, BACKOUT, MOVEMOMENT, DOWNHILL, STAND } = EnumActionType;
const startMs = 1_000_000;

class Walker {
  x = 0;
  y = 0;
  height = 0;
  highest = 0;
  scale = 1;
  calls: unknown[][] = [];
  readonly rule = new MMoveRule(this);

  constructor(mapX = 100, mapY = 100) {
    this.x = mapX;
    this.y = -mapY;
  }

  setPosition(x: number, y: number): void {
    this.x = x;
    this.y = y;
  }

  SetObjectHeightPos(height: number): void {
    this.height = height;
    // Begins at 0, so it stays there for an object that only sinks.
    this.highest = Math.max(this.highest, height);
  }

  SetScale(x: number): void {
    this.scale = x;
  }

  SetDirection = (dir: number) => this.calls.push(['turn', dir]);
  OnMoveBegin = (dir: number, kind: number) => this.calls.push(['begin', dir, kind]);
  OnMoveEnterGird = ({ x, y }: Point) => this.calls.push(['cell', x, y]);
  ChangeFlyAction = () => this.calls.push(['leap']);
  OnMoveEnd = (dir: number, kind: number) => this.calls.push(['end', dir, kind]);

  /** Moves until it has arrived, and returns the milliseconds that it took. */
  RunToEnd(step = 10): number {
    let time = 0;
    // The limit of a minute keeps a movement that doesn't end from hanging the test. Times count
    // from startMs, so the movement must have begun then.
    while (this.rule.IsMoving() && time < 60_000) this.rule.OnFrame(startMs + (time += step));
    return time;
  }
}

const at = (x: number, y: number) => ({ x, y });

beforeEach(() => {
  vi.spyOn(ToolBase, 'GetTimer').mockReturnValue(startMs);
  // Static, so a value set by one test would change the jumps of the next.
  MMoveRule.JUMP_TIME = 0;
});

test('a run follows its points, calls back for cells and turns, and ends on the last point', () => {
  const walker = new Walker();
  const path = [at(142, 100), at(142, 121)];
  walker.rule.Run(path);
  walker.rule.OnFrame(startMs + 100);
  expect(walker).toMatchObject({ x: 121, y: -100 });
  // At 210 a second, 250 ms make 52.5: 42 to the corner and 10.5 down. No cell is reported, as the
  // whole path lies in one.
  walker.rule.OnFrame(startMs + 250);
  expect(walker).toMatchObject({ x: 142, y: -110.5 });
  walker.rule.OnFrame(startMs + 400);
  expect(walker).toMatchObject({ x: 142, y: -121 });
  expect(walker.calls).toEqual([
    ['begin', 2, RUN],
    ['turn', 4],
    ['end', -1, RUN],
  ]);
});

test('after a long pause, one step passes as many points as it reaches', () => {
  const walker = new Walker();
  walker.rule.Run([at(110, 100), at(110, 110), at(120, 110), at(400, 110)]);
  // 210 in all: the three short parts take 30, and the remaining 180 lead from 120 to 300. Turns
  // and cells passed on the way aren't reported one by one, only the last direction and the cell
  // reached.
  walker.rule.OnFrame(startMs + 1000);
  expect(walker.x).toBeCloseTo(300);
  expect(walker.y).toBe(-110);
  expect(walker.calls).toEqual([
    ['begin', 2, RUN],
    ['turn', 2],
    ['cell', 6, 2],
  ]);
  walker.rule.OnFrame(startMs + 60_000);
  expect(walker).toMatchObject({ x: 400, y: -110 });
});

test.each([
  ['a run is never faster than the maximum', 900, 0, RUN, 700, 1000],
  ['a jump is twice as fast as a run', 210, 0, JUMP, 420, 1000],
  ['a jump takes JUMP_TIME', 210, 500, JUMP, 300, 500],
  ['but is never faster than the maximum', 210, 500, JUMP, 700, 1000],
])('%s', (_name, speed, jumpTime, kind, length, expected) => {
  // With 500 ms, a jump of 300 needs a speed of 600, which is allowed. One of 700 would need 1400,
  // so it is held at 700 and takes a whole second.
  MMoveRule.JUMP_TIME = jumpTime;
  const walker = new Walker();
  walker.rule.SetMoveSpeed(speed);
  if (kind === RUN) walker.rule.Run([at(100 + length, 100)]);
  else walker.rule.Jump([at(100, 100), at(100 + length, 100)]);
  expect(walker.RunToEnd()).toBeCloseTo(expected, -2);
});

test('a second jump begins at the height of the first; a third is ignored', () => {
  const walker = new Walker();
  walker.rule.Jump([at(100, 100), at(500, 100)]);
  // The jump of 400 at a speed of 420 takes 952 ms, so this is its middle and highest point. The
  // second jump starts here at 299.92 and ends 400 farther on, at 699.92.
  walker.rule.OnFrame(startMs + 476);
  const height = walker.height;
  expect(height).toBeCloseTo(160, 0);
  vi.mocked(ToolBase.GetTimer).mockReturnValue(startMs + 476);
  walker.rule.Jump([at(walker.x, 100), at(walker.x + 400, 100)]);
  expect(walker.rule.nCurMoveActionType).toBe(JUMP_SKY2);
  for (const later of [0, 1]) {
    walker.rule.OnFrame(startMs + 476 + later);
    expect(Math.abs(walker.height - height)).toBeLessThan(2);
  }
  walker.rule.Jump([at(0, 0), at(900, 900)]);
  walker.rule.OnFrame(startMs + 9000);
  expect(walker).toMatchObject({ x: 699.92, height: 0 });
});

test('a run that is replaced by another in every frame loses no time', () => {
  const walker = new Walker();
  for (let i = 1; i <= 10; i++) {
    // Each run begins 1 ms before its frame. Counted from there, ten frames would move the object
    // for just 10 ms; counted from the frame before, they give 1 + 9 * 100 = 901 ms.
    vi.mocked(ToolBase.GetTimer).mockReturnValue(startMs + i * 100 - 1);
    walker.rule.Run([at(900, 100)]);
    walker.rule.OnFrame(startMs + i * 100);
  }
  expect(walker.x).toBeCloseTo(100 + 0.901 * 210);
});

test('a jump that begins behind its first point rises only once, from the current height', () => {
  const walker = new Walker();
  const heights: number[] = [];
  const Leap = (from: number, to: number) => {
    // The number of recorded heights is the clock, at 10 ms each, so the second leap begins at 300
    // ms, while the first still rises.
    vi.mocked(ToolBase.GetTimer).mockReturnValue(startMs + heights.length * 10);
    walker.rule.Jump([at(from, 100), at(to, 100)]);
    for (let i = 0; i < 30; i++) {
      walker.rule.OnFrame(startMs + (heights.length + 1) * 10);
      heights.push(walker.height);
    }
  };
  Leap(130, 530);
  Leap(walker.x + 30, walker.x + 430);
  expect(heights.every((height, i) => !i || height >= heights[i - 1])).toBe(true);
  expect(walker.calls).not.toContainEqual(['leap']);
});

test.each([
  ['runs on', (rule: MMoveRule) => rule.Run([at(900, 100)])],
  ['is carried off', (rule: MMoveRule) => rule.Fly([at(900, 100)])],
  ['is thrown back', (rule: MMoveRule) => rule.BackOut([at(900, 100)])],
])('an object that %s during a jump or a fall stays on the ground', (_name, move) => {
  for (const begun of ['Jump', 'DownHill'] as const) {
    const walker = new Walker();
    walker.rule[begun]([at(100, 100), at(500, 100)]);
    walker.rule.OnFrame(startMs + 400);
    // Ensures that there is a height to reset: above the ground in a jump, off it in a fall.
    expect(walker.height).not.toBe(0);
    move(walker.rule);
    walker.rule.OnFrame(startMs + 500);
    expect([walker.rule.IsMoving(), walker.height]).toEqual([true, 0]);
  }
});

test('each flight has its own speed, and its leaps', () => {
  const [far, near] = [new Walker(), new Walker()];
  far.rule.Jump([at(100, 100), at(3100, 100)], true);
  near.rule.Jump([at(100, 100), at(800, 100)], true);
  expect([far.rule.flySpeed, near.rule.flySpeed]).toEqual([684, 636]);
  far.RunToEnd();
  expect(far.calls.filter(([name]) => name === 'leap').length).toBe(1);
  expect(far.highest).toBeCloseTo(300, 0);
  const [slow, fast] = [new Walker(), new Walker()];
  slow.rule.Fly([at(310, 100)], 0.6);
  fast.rule.Fly([at(800, 100)], 0.6);
  // 210 in 0.6 seconds gives 350. 700 would need about 1167 and is held at 700. The slow flight
  // arrives after 600 ms, and its end comes with the next step of 10.
  expect([slow.rule.flySpeed, fast.rule.flySpeed]).toEqual([350, 700]);
  expect(slow.RunToEnd()).toBeCloseTo(610, -1);
});

test.each([
  ['flight', (rule: MMoveRule) => rule.Fly([at(100, 100)], 0.6), MOVEMOMENT],
  ['short flight', (rule: MMoveRule) => rule.Fly([at(100.4, 100)], 0.6), MOVEMOMENT],
  ['long jump', (rule: MMoveRule) => rule.Jump([at(100, 100), at(100, 100)], true), JUMP_FLY],
  ['jump', (rule: MMoveRule) => rule.Jump([at(100, 100), at(100, 100)]), JUMP],
  ['run', (rule: MMoveRule) => rule.Run([at(100, 100)]), RUN],
])('a %s of no length ends at once, on its place', (_name, move, kind) => {
  const walker = new Walker();
  move(walker.rule);
  walker.rule.OnFrame(startMs);
  // A share of a path without length would be 0 / 0, and NaN as a position would stay.
  expect([walker.x, walker.y].every(Number.isFinite)).toBe(true);
  walker.rule.OnFrame(startMs + 16);
  expect(walker.calls.at(-1)).toEqual(['end', -1, kind]);
  expect(walker.x).toBeCloseTo(100, 0);
  expect(walker.height).toBe(0);
});

test('a falling object jumps up, shrinks, and stays below', () => {
  const walker = new Walker();
  walker.rule.DownHill([at(100, 100), at(500, 100)]);
  // Steps of 1 ms, so that a frame comes close enough to the highest point.
  walker.RunToEnd(1);
  expect(walker.highest).toBeCloseTo(80, 0);
  expect(walker.height).toBeCloseTo(-800, 0);
  expect(walker.scale).toBeCloseTo(0.5, 1);
  expect(walker.calls.at(-1)).toEqual(['end', -1, DOWNHILL]);
});

test('an object that is thrown back keeps its action, and a pooled one does not move', () => {
  const error = vi.spyOn(Fq, 'Error').mockImplementation(() => {});
  const walker = new Walker();
  walker.rule.BackOut([at(90, 100)]);
  expect(walker.calls).toEqual([]);
  // A jump with a single point is reported as an error and must leave the current movement as it
  // is.
  walker.rule.Jump([at(1, 1)]);
  expect(error).toHaveBeenCalledOnce();
  expect(walker.rule.nCurMoveActionType).toBe(BACKOUT);
  walker.rule.OnRecycle();
  walker.rule.Run([at(300, 100)]);
  expect([walker.rule.IsMoving(), walker.rule.nCurMoveActionType]).toEqual([false, STAND]);
});

test('the callbacks for the end of a movement and for a new cell may start another movement', () => {
  const walker = new Walker();
  // The callback replaces itself first, so that it starts only one run. That run must survive the
  // rest of the frame in which the old one ended.
  walker.OnMoveEnd = () => {
    walker.OnMoveEnd = () => 0;
    walker.rule.Run([at(300, 100)]);
    return 0;
  };
  walker.rule.Run([at(110, 100)]);
  walker.rule.OnFrame(startMs + 1000);
  expect(walker.rule.IsMoving()).toBe(true);
  walker.OnMoveEnterGird = () => {
    walker.OnMoveEnterGird = () => 0;
    walker.rule.Run([at(900, 100)]);
    return 0;
  };
  walker.rule.OnFrame(startMs + 9000);
  // The frame that entered the cell must not go on with the old path. Points are kept in scene
  // coordinates, hence the negative y.
  expect(walker.rule._pathList).toEqual([at(900, -100)]);
});
