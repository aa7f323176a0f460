/*
 * Covers the logging helpers, the stack texts, random numbers, the timer and the small geometry
 * and table helpers. Console output is caught line by line in `lines` and `errors`, which start
 * empty for each test. Some tests go through the short names of Fq, which are the same functions
 * as in ToolBase.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { faultOf } from '#platform/log';
import { patch } from '../../../test/patch.ts';
import { Fq } from './fq';
import { ErrorText, ToolBase } from './toolBase';

let lines: string[];
let errors: string[];

beforeEach(() => {
  lines = [];
  errors = [];
  vi.spyOn(console, 'log').mockImplementation((text) => void lines.push(text));
  vi.spyOn(console, 'error').mockImplementation((text) => void errors.push(text));
});

afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const circularObject: Record<string, unknown> = { id: 7 };
// Refers to itself directly and from one level further down, so a dump that only compared a member
// with its parent would never end.
circularObject.self = circularObject;
circularObject.deep = { back: circularObject };

test.each([
  ['', ['empty!!!!!!']],
  [null, ['null!!!!!!!']],
  [0, ['0']],
  [false, ['false']],
  [
    ['a', ''],
    ['obj_______', '0:', 'a', '1:', 'empty!!!!!!', 'obj_______end'],
  ],
  [
    circularObject,
    ['obj_______', 'id:', '7', 'self:', 'deep:', 'obj_______', 'back:', 'obj_______end', 'obj_______end'],
  ],
])('the log writes %o line by line', (value, text) => {
  Fq.Log(value);
  expect(lines).toEqual(text);
});

test('the stack of a logged error begins at its caller, and the crash report gets the same text', () => {
  const report = vi.fn();
  vi.stubGlobal('reportCrash', report);
  function Faulty() {
    Fq.Error('');
  }
  Faulty();
  // The first frame must be the function that called the logger; the logger's own frames are cut
  // off.
  expect(errors[0]).toMatch(/^\[\[ERROR\]\] empty!!!!!!\n\s+at Faulty /);
  // The `s` flag lets the second group run over line breaks and take the whole stack.
  const [, message, stack] = /^\[\[ERROR\]\] (.*?)\n(.*)$/s.exec(errors[0])!;
  expect(report.mock.calls).toEqual([[message, stack]]);
  ToolBase.LogError(new TypeError('no such thing'));
  expect(errors[1]).toContain('[[ERROR]] TypeError: no such thing\n');
});

test('any thrown value can be logged', () => {
  const error = patch(new Error('broken'), { stack: 'at A\nat B\n' });
  // Each line of the stack gets its own mark. The line break at its end is trimmed first, or an
  // empty marked line would follow.
  expect(ErrorText('Pass error:', error)).toBe('Pass error:\t\tbroken\nERROR : at A\nERROR : at B\n');
  // The object without a prototype has no `toString`, so `String` throws on it and the text must
  // come from the fallback.
  for (const odd of [undefined, null, 'text', 5, Symbol('s'), Object.create(null), { message: Symbol('m') }]) {
    expect(ErrorText('Pass error:', odd)).toMatch(/^Pass error:\t\t\S/);
    ToolBase.LogError(odd);
  }
});

test('faultOf adds the message if the stack lacks it', () => {
  const fault = patch(new TypeError('broken'), { stack: 'boot@main.js:3:5' });
  expect(faultOf(fault)).toBe('TypeError: broken\nboot@main.js:3:5');
  // This stack may hold the message already, and then it must not be added a second time.
  expect(faultOf(new Error('once')).match(/once/g)).toHaveLength(1);
  expect([null, 'text'].map(faultOf)).toEqual(['null', 'text']);
});

test('GetStackTrace names up to eleven callers, the outermost first', () => {
  function Deep(level: number): string {
    return level ? Deep(level - 1) : ToolBase.GetStackTrace();
  }
  const text = `GetStackTrace:${Array(11).fill('Deep').join('.')}`;
  // Deep is on the stack 21 times, but only 13 frames are captured. Two of them belong to the
  // helpers, which leaves 11.
  expect(Deep(20)).toBe(text);
  expect(lines).toEqual([text]);
  const Named = { Ask: () => ToolBase.GetStackTrace(false) };
  expect(Named.Ask()).toMatch(/\.Ask$/);
});

test.each([
  [1, 3, [1, 2]],
  [3, 1, [2, 3]],
  [5, 5, [5]],
  [1.9, 4.2, [1, 2, 3]],
  [-1, 1, [-1, 0]],
])('whole numbers between %d and %d are %j', (first, second, all) => {
  const seen = new Set<number>();
  // The numbers are random, so many are drawn: that one of three values is missing after 400 draws
  // is practically impossible.
  for (let i = 0; i < 400; i++) seen.add(ToolBase.RamdonRangeInt(first, second) + 0);
  expect([...seen].sort((a, b) => a - b)).toEqual(all);
});

test('GetTimer gives whole milliseconds, never goes back, and includes the time that the machine has slept', () => {
  vi.useFakeTimers({ toFake: ['performance', 'Date'], now: 12_000 });
  vi.advanceTimersByTime(999);
  expect([ToolBase.GetTimer(), ToolBase.GetTimerS()]).toEqual([12_999, 12]);
  // Setting the wall clock back must not turn the timer back. The 0.6 ms that follow are lost in
  // rounding down, so 12,999 stays.
  vi.setSystemTime(0);
  vi.advanceTimersByTime(0.6);
  expect(ToolBase.GetTimer()).toBe(12_999);
  const hour = 3_600_000;
  // Only the wall clock jumps ahead here, as after a sleep during which the performance clock
  // stood still.
  vi.setSystemTime(12_999 + hour);
  expect(ToolBase.GetTimer()).toBe(12_999 + hour);
  vi.advanceTimersByTime(1000);
  expect(ToolBase.GetTimer()).toBe(13_999 + hour);
});

test('points, paths and tables', () => {
  const rect = { x: 10, y: 10, width: 5, height: 5 };
  // The edges belong to the rectangle: 10 + 5 = 15 is still inside.
  expect([15, 15.1].map((x) => ToolBase.IsContainsPoint(rect, { x, y: 10 }))).toEqual([true, false]);
  expect(ToolBase.GetResURL('map/10000/chunks')).toBe('res/map/10000/chunks');
  const table = ToolBase.CreateTwoArray(2, 3, 0);
  // Would show up in the second row too if both rows were the same array.
  table[0][0] = 1;
  expect(table).toEqual([
    [1, 0, 0],
    [0, 0, 0],
  ]);
});
