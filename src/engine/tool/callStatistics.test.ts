/*
 * Checks through Profiler that measured methods keep their results and errors while their calls
 * are counted and timed. The faked clock moves only when a test advances it, so each duration is
 * exact. The statistics outlive a test, as they belong to the module.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { files } from '#platform/files';
import { Profiler } from './profiler';

let lines: string[];

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['performance'] });
  lines = [];
  vi.spyOn(console, 'log').mockImplementation((text) => void lines.push(text));
});

afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

class Base {
  size = 2;

  /**
   * Costs exactly `by` milliseconds on the faked clock, so the expected times can be read off the
   * arguments.
   */
  Grow(by: number) {
    vi.advanceTimersByTime(by);
    this.size += by;
    return this.size;
  }
}

class Thing extends Base {
  part = new Base();

  /**
   * Throws if the profiler reads the member's value instead of its property descriptor.
   */
  get Broken(): never {
    throw new Error('read');
  }

  Fail() {
    throw new Error('as before');
  }
}

const Counts = () =>
  Object.fromEntries(Profiler.GetProfile().map(({ key, count, totalTime }) => [key, [count, totalTime]]));

test('measured methods behave as before', () => {
  const thing = new Thing();
  const other = new Thing();
  Profiler.ProfilerObject('thing', thing, true);
  // The second call must not wrap the methods again, or each call would count twice.
  Profiler.ProfilerObject('thing', thing, true);
  expect([thing.Grow(5), thing.Grow(3), thing.part.Grow(1), other.Grow(9)]).toEqual([7, 10, 3, 11]);
  expect(() => thing.Fail()).toThrow('as before');
  // Grow took 5 + 3 = 8 ms. The call on `other` is missing, because the wrappers sit on the
  // measured instance and not on its class.
  expect(Counts()).toEqual({ 'thing.Grow': [2, 8], 'thing.part.Grow': [1, 1], 'thing.Fail': [1, 0] });

  const module = { Thing };
  Profiler.ProfilerClass('game.Thing', module);
  const made = new module.Thing();
  made.Grow(4);
  expect(made).toBeInstanceOf(Thing);
  expect(Counts()).toMatchObject({ 'game.Thing': [1, 0], 'game.Thing.prototype.Grow': [1, 4] });

  const write = vi.spyOn(files, 'write').mockReturnValue();
  Profiler.SaveProfile();
  expect(write.mock.calls[0].slice(0, 2)).toEqual([
    'profile.txt',
    expect.stringMatching(/^thing\.Grow\tcount\t2\tmin\t3 \t max\t5\tavg\t4\ttotal\t8\tall\t5,3\n/),
  ]);
  lines = [];
  Profiler.LogProfile('max');
  expect(lines[0]).toBe(
    'Profiler Log-------------> thing.Grow      count: 2    min: 3    max: 5    avg: 4     total: 8       all: 5,3',
  );
});

test('a function is run and timed', () => {
  // The runs take 4, 3 and 2 ms: 9 in total, and 3 * 1000 / 9 is cut to 333 per second.
  let ms = 4;
  Profiler.Test(() => vi.advanceTimersByTime(ms--), 3);
  Profiler.Test(() => {});
  expect(lines[0]).toMatch(
    /^Profiler Test -+> GetStackTrace:.*Test {5}total: 9 {5}count: 3 {4}min: 2 {4}max: 4 {4}avg: 3 {5}333\/s {7}all: 4,3,2$/,
  );
  expect(lines[1]).toContain('     -/s ');
});
