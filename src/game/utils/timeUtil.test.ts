import { afterEach, expect, test, vi } from 'vitest';
import { Mgr } from '#game/main/mgr';
import { TimeUtil } from './timeUtil';

afterEach(() => vi.useRealTimers());

test.each([
  [0, '0秒', '00:00:00', [0], [0, 0, 0, 0]],
  [5.9, '5秒', '00:00:05', [5], [0, 0, 0, 5]],
  [61, '1分1秒', '00:01:01', [1, 1], [0, 0, 1, 1]],
  [3600, '1时0分0秒', '01:00:00', [1, 0, 0], [0, 1, 0, 0]],
  [86405, '1天0时0分5秒', '24:00:05', [1, 0, 0, 5], [1, 0, 0, 5]],
  [360000, '4天4时0分0秒', '100:00:00', [4, 4, 0, 0], [4, 4, 0, 0]],
  [-3, '0秒', '00:00:00', [0], [0, 0, 0, 0]],
])('%d seconds are %s', (seconds, text, clock, short, whole) => {
  expect(TimeUtil.SecondToDHMS(seconds)).toBe(text);
  expect(TimeUtil.SecondToDHMS2(seconds)).toBe(clock);
  expect(TimeUtil.SecondToDHMS3(seconds)).toEqual(short);
  expect(TimeUtil.SecondToDHMS4(seconds)).toEqual(whole);
});

const moment = new Date(2026, 2, 5, 3, 4, 9, 7).getTime() / 1000;

test.each([
  [undefined, '2026年03月05日 03:04:09'],
  ['MM月dd日 ', '03月05日 '],
  ['yy/M/d h:m:s S q', '26/3/5 3:4:9 7 1'],
  ['dd dd', '05 dd'],
])('the pattern %s gives %s', (pattern, text) => {
  expect(TimeUtil.GetDateStr(moment, pattern)).toBe(text);
});

test('dates are local, and without a time the present one is used', () => {
  expect(TimeUtil.GetTimeStr(moment)).toBe('2026年03月05日03:04:09');
  expect(TimeUtil.GetTimeStrForword(moment)).toBe('2026年03月05日');
  expect(TimeUtil.GetCurrentData(moment)).toBe('3-5  3:4');
  vi.useFakeTimers({ toFake: ['performance', 'Date'], now: new Date(2026, 4, 6, 9, 5) });
  expect([TimeUtil.GetCurrentData(), TimeUtil.GetCurrentData(0)]).toEqual(['5-6  9:5', '5-6  9:5']);
});

test('the remaining time is that of the server’s clock', () => {
  Mgr.login = { GetServerTime: () => 100_900 } as typeof Mgr.login;
  expect([99, 100, 160.5].map(TimeUtil.GetDeltaSecondsAtServerNow)).toEqual([-1, 0, 60.5]);
});
