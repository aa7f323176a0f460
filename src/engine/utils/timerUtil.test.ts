import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Profiler } from '#engine/tool/profiler';
import { TimerUtil } from './timerUtil';

let calls: string[];

beforeEach(() => {
  calls = [];
  vi.useFakeTimers({ toFake: ['performance', 'Date'], now: 1000 });
  TimerUtil.Init();
});

afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

const LogCall = (text: string) => () => void calls.push(text);

/** In which of the following passes, counted from 1, the callback is called. */
function PassesWithCall(passes: number, dt: number, ...[interval, repeat, delay]: (number | undefined)[]): number[] {
  const called: number[] = [];
  let pass = 0;
  const key = TimerUtil.TimeUpdate(() => void called.push(pass), null, interval, repeat, delay);
  for (pass = 1; pass <= passes; pass++) TimerUtil.OnFrame(dt);
  TimerUtil.ClearTimeUpdate(key);
  TimerUtil.OnFrame(0);
  return called;
}

test.each([
  ['nothing given: every pass', 3, 0.5, [], [1, 2, 3]],
  ['an interval is rounded up to whole frames each time', 9, 0.375, [1], [3, 6, 9]],
  ['a long frame is never caught up with', 3, 3, [1], [1, 2, 3]],
  ['no repeat is one call', 6, 0.5, [1, 0], [2]],
  ['one repeat is one call', 6, 0.5, [1, 1], [2]],
  ['a negative one as well', 6, 0.5, [1, -5], [2]],
  ['three are three', 9, 0.5, [1, 3], [2, 4, 6]],
  ['the frame that ends the delay counts towards the interval', 24, 0.5, [2, undefined, 5], [13, 17, 21]],
  ['a delay alone', 5, 0.5, [0, 0, 1], [2]],
])('%s', (_, passes, dt, [interval, repeat, delay], expected) => {
  expect(PassesWithCall(passes, dt, interval, repeat, delay)).toEqual(expected);
});

test('the target is the receiver, true ends the timer, keys are never used again', () => {
  const alive = TimerUtil._lengthOfListener;
  const target = { left: 2 };
  const key = TimerUtil.TimeUpdate(function () {
    return --this.left === 0;
  }, target);
  for (let i = 0; i < 5; i++) TimerUtil.OnFrame(0.1);
  expect([target.left, TimerUtil._lengthOfListener]).toEqual([0, alive]);
  TimerUtil.ClearTimeUpdate(key);
  TimerUtil.ClearTimeout(-1);
  expect(TimerUtil.TimeUpdate(LogCall('next'), null, 0, 0)).toBe(key + 1);
  TimerUtil.OnFrame(0.1);
});

test('callbacks may clear any timer and make new ones, which wait for the next pass', () => {
  const keys = {} as Record<string, number>;
  keys.first = TimerUtil.TimeUpdate(() => {
    calls.push('first');
    TimerUtil.ClearTimeUpdate(keys.first);
    TimerUtil.ClearTimeUpdate(keys.second);
    TimerUtil.NextFrame(LogCall('new'));
    TimerUtil.ClearTimeUpdate(TimerUtil.TimeUpdate(LogCall('never')));
  });
  keys.second = TimerUtil.TimeUpdate(LogCall('second'));
  keys.third = TimerUtil.TimeUpdate(LogCall('third'), null, 0, 2);
  const Pass = () => {
    calls = [];
    TimerUtil.OnFrame(0.1);
    return calls;
  };
  expect([Pass(), Pass(), Pass()]).toEqual([['first', 'third'], ['third', 'new'], []]);
});

test('SetTimeout passes its arguments, and warns of a delay that looks like seconds', () => {
  const log = vi.spyOn(console, 'log').mockReturnValue();
  function Take(this: { name: string }, a: number, b: string) {
    calls.push(this.name + a + b);
  }
  TimerUtil.SetTimeout({ name: 'x' }, Take, 100, 1, 'b');
  TimerUtil.SetTimeout({ name: 'y' }, Take, 0, 2, 'c');
  expect(log).not.toHaveBeenCalled();
  TimerUtil.SetTimeout({ name: 'z' }, Take, 30, 3, 'd');
  expect(log.mock.calls).toEqual([
    [`${'*'.repeat(24)} The delay param is too small, please sure that delay unit is ms. ${'*'.repeat(20)}`],
  ]);
  TimerUtil.OnFrame(0.0625);
  expect(calls).toEqual(['y2c', 'z3d']);
  TimerUtil.OnFrame(0.0625);
  TimerUtil.OnFrame(1);
  expect(calls).toEqual(['y2c', 'z3d', 'x1b']);
});

test('a failing callback is logged and keeps its schedule, and the others run', () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const key = TimerUtil.TimeUpdate(() => {
    calls.push('bad');
    throw new Error('broken');
  });
  TimerUtil.TimeUpdate(LogCall('good'), null, 0, 2);
  TimerUtil.OnFrame(0.1);
  TimerUtil.OnFrame(0.1);
  TimerUtil.ClearTimeUpdate(key);
  expect(calls).toEqual(['bad', 'good', 'bad', 'good']);
  expect(errors.mock.calls[0][0]).toMatch(/^\[\[ERROR\]\] TimerUtil OnFrame error:\t\tbroken\nERROR : /);

  expect(TimerUtil.TimeUpdate(undefined as never)).toBeUndefined();
  expect(errors.mock.lastCall?.[0]).toContain('TimerUtils.TimeUpdate callback 不是的方法');
  TimerUtil.OnFrame(0.1);
});

test('the time of a finished timer is measured, and it keeps no links to others', () => {
  const report = vi.spyOn(Profiler, 'LogTimeout');
  const SubTime = () => Profiler.SubTime(true);
  TimerUtil.TimeUpdate(() => vi.advanceTimersByTime(40), null, 0, 1);
  let cost = -1;
  TimerUtil.TimeUpdate(() => void (cost = SubTime()), null, 0, 1);
  TimerUtil.TimeUpdate(LogCall('after'), null, 0, 1);
  TimerUtil.OnFrame(0.1);
  expect(cost).toBe(0);
  for (const [timer] of report.mock.calls) if (timer) expect([timer.__next, timer.__last]).toEqual([null, null]);
  expect(report.mock.calls.filter(([timer]) => timer)).toHaveLength(3);
});

test('BlockTime returns false once per time span for each id', () => {
  const Ask = (id: string, ms: number) => {
    vi.advanceTimersByTime(ms);
    return TimerUtil.BlockTime(id, 500);
  };
  expect([Ask('a', 0), Ask('a', 500), Ask('b', 0), Ask('a', 1), Ask('a', 499)]).toEqual([
    false,
    true,
    false,
    false,
    true,
  ]);
});

test('GetGameTimer stays the same during a frame', () => {
  vi.advanceTimersByTime(50);
  TimerUtil.OnFrame(0.05);
  vi.advanceTimersByTime(7);
  expect([TimerUtil._lastTime, TimerUtil.GetGameTimer(), TimerUtil.GetTimer()]).toEqual([1000, 1050, 1057]);
});
