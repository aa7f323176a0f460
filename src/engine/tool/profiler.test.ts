/*
 * Plays whole frames on a faked clock and compares the text that Profiler makes of them. RunFrame
 * reports the phases in the order in which a frame passes them, with ReceiveMessages and RunTimer
 * as work inside it. The records belong to the module, so they are reset after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Timer } from '#engine/utils/timerUtil';
import { Profiler } from './profiler';

let lines: string[];
let errors: string[];

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['performance', 'Date'], now: 0 });
  lines = [];
  errors = [];
  vi.spyOn(console, 'log').mockImplementation((text) => void lines.push(text));
  vi.spyOn(console, 'error').mockImplementation((text) => void errors.push(text));
  // Leaves time 0 behind, since the profiler takes a phase time of 0 for a phase that hasn't been
  // reached.
  AdvanceTime(1000);
});

afterEach(() => {
  Profiler.GetLogStr(true);
  vi.restoreAllMocks();
  vi.useRealTimers();
});

const AdvanceTime = (ms: number) => vi.advanceTimersByTime(ms);

/** A frame: its update with the work of each phase in it, then 1 ms of visiting and 2 ms of drawing. */
function RunFrame({ before = 0, step = () => {}, net = () => {} }) {
  Profiler.RecordUpdate(Profiler.BEFORE_UPDATE);
  AdvanceTime(before);
  Profiler.RecordUpdate(Profiler.BEFORE_ONFRAME);
  step();
  Profiler.RecordUpdate(Profiler.AFTER_ONFRAME);
  net();
  Profiler.RecordUpdate(Profiler.AFTER_UPDATE);
  AdvanceTime(1);
  Profiler.RecordUpdate(Profiler.AFTER_VISIT);
  AdvanceTime(2);
  Profiler.RecordUpdate(Profiler.AFTER_DRAW);
}

/**
 * One batch of messages, each taking its cost in milliseconds, with ids counting up from 100101.
 */
function ReceiveMessages(...costs: number[]) {
  Profiler.RecordUpdate(Profiler.BEFORE_NET);
  costs.forEach((cost, i) => {
    Profiler.LogMessage(100101 + i);
    AdvanceTime(cost);
    Profiler.LogMessage(100101 + i, true);
  });
  Profiler.RecordUpdate(Profiler.AFTER_NET);
}

function RunTimer(cost: number, callback: () => void) {
  Profiler.LogTimeout();
  AdvanceTime(cost);
  Profiler.LogTimeout({ callback } as Timer, true);
}

test('only frames of more than 17 ms are recorded, until the log is reset', () => {
  // 14 + 1 + 2 = 17 ms, which is just not enough for a record. The next frame takes 18 ms and ends
  // at 1000 + 17 + 18 = 1035.
  RunFrame({ before: 14 });
  expect(Profiler.GetLogStr()).toBe('');
  RunFrame({ before: 15 });
  const head =
    '1035    all: 18    action: 15    frame: 0    timeout: 0    net: 0    initImg: 0    visit: 1    draw: 2\n';
  // The second line break comes from the list of fight steps, which ends with a line even when it
  // is empty.
  expect(Profiler.GetLogStr(true)).toBe(`${head}\n`);
  expect(Profiler.GetLogStr()).toBe('');
});

test('messages are listed, ten a line, when the network took more than 15 ms', () => {
  RunFrame({
    net: () => {
      // Two batches in one frame are measured from the start of the first to the end of the last:
      // 14 + 1 = 15 ms, still too short for a list.
      ReceiveMessages(14);
      ReceiveMessages(1);
    },
  });
  expect(Profiler.GetLogStr(true)).toMatch(/net: 15 [^\n]*\n\n$/);
  // 6 + 10 * 1 = 16 ms, so the eleven messages are listed, ten on the first line and one on the
  // second.
  RunFrame({ net: () => ReceiveMessages(6, ...Array(10).fill(1)) });
  expect(Profiler.GetLogStr(true).split('\n').slice(1)).toEqual([
    `     count: 11  100101,6${Array.from({ length: 9 }, (_, i) => `  ${100102 + i},1`).join('')}`,
    '  100111,1',
    '',
    '',
  ]);
});

test('steps of a fight count from more than 1 ms, timers from more than 2', () => {
  function Slow() {}
  const Step = (cost: number, timer: number) =>
    RunFrame({
      before: 20,
      step: () => {
        for (const [name, ms] of [
          ['Hit', cost],
          ['Quick', 1],
        ] as const) {
          Profiler.LogFight(name);
          AdvanceTime(ms);
          Profiler.LogFight(name, true);
        }
        RunTimer(timer, Slow);
        RunTimer(2, () => {});
      },
    });
  // The timers take 3 + 2 = 5 ms together, and their list needs more than 5. With 4 + 2 = 6 only
  // Slow is listed, because the other timer counts in the sum but is too short for an entry.
  Step(2, 3);
  expect(Profiler.GetLogStr(true)).toMatch(/timeout: 5 [^\n]*\n {2}Hit,2\n$/);
  Step(2, 4);
  expect(Profiler.GetLogStr(true)).toMatch(/timeout: 6 [^\n]*\n {2}Hit,2\nSlow {2}4 {3}\nfunction Slow\(\) {\s*}\n$/);
});

test('the newest 200 records are kept', () => {
  // Three frames too many, so those with 20, 21 and 22 ms of action are dropped and 23 is the
  // oldest left.
  for (let i = 0; i < 203; i++) RunFrame({ before: 20 + i });
  const texts = Profiler.GetLogStr().trim().split(/\n+/);
  expect([texts.length, texts[0].includes('action: 23 '), texts[199].includes('action: 222 ')]).toEqual([
    200,
    true,
    true,
  ]);
  Profiler.GetLogStr(false, true);
  expect(lines.filter(Boolean)).toEqual(texts);
});

test('a named section is logged if it takes longer than its limit', () => {
  Profiler.Start('load');
  AdvanceTime(40);
  // Reports an error but keeps the first start, so the section lasts 40 + 60 = 100 ms. That equals
  // the limit and isn't logged.
  Profiler.Start('load');
  AdvanceTime(60);
  expect(Profiler.Stop('load', 100)).toBe(100);
  expect(lines).toEqual([]);
  Profiler.Start('load');
  AdvanceTime(101);
  expect(Profiler.Stop('load', 100)).toBe(101);
  expect(Profiler.Stop('load')).toBe(0);
  Profiler.LogFight('never started', true);
  expect(lines).toEqual(['Profiler End -------------> load cost: 101']);
  expect(errors).toEqual([
    'Profiler Start -------------> load is already Running. ',
    'Profiler End -------------> load does not exist. ',
    'Profiler End -------------> never started does not exist. ',
  ]);
});
