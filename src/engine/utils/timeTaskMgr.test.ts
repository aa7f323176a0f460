import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { TimeTaskMgr } from './timeTaskMgr';

const { FIRST_PRIORITY, NORMAL_PRIORITY, SINGLE_PRIORITY, LOW_PRIORITY, TYPE_SCENE } = TimeTaskMgr;
let calls: string[];

beforeEach(() => {
  calls = [];
  vi.useFakeTimers({ toFake: ['performance', 'Date'], now: 1000 });
});

afterEach(() => {
  TimeTaskMgr.RemoveTaskByType(TYPE_SCENE);
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/** Takes `cost` ms when it runs. */
const AddLoggingTask = (name: string, priority?: number, cost = 0, delay = 0, type = 0) =>
  TimeTaskMgr.AddTask(
    priority,
    () => {
      calls.push(name);
      vi.advanceTimersByTime(cost);
    },
    null,
    null,
    delay,
    type,
  );

function RunFrame(): string {
  calls = [];
  vi.advanceTimersByTime(16);
  TimeTaskMgr.OnFrame();
  return calls.join(' ');
}

test('tasks run from the most urgent queue on, in each the newest first', () => {
  AddLoggingTask('odd', 7);
  for (const name of ['a', 'b', 'c']) AddLoggingTask(name, NORMAL_PRIORITY);
  AddLoggingTask('low', LOW_PRIORITY);
  AddLoggingTask('none');
  AddLoggingTask('single', SINGLE_PRIORITY);
  AddLoggingTask('first', FIRST_PRIORITY);
  TimeTaskMgr.OnFrame();
  expect(calls).toEqual([]);
  expect([RunFrame(), RunFrame()]).toEqual(['first c b a single none low odd', '']);
});

test('a frame stops after 6 ms, but always runs at least one task', () => {
  for (const name of ['d', 'c', 'b', 'a']) AddLoggingTask(name, NORMAL_PRIORITY, 3);
  AddLoggingTask('long', FIRST_PRIORITY, 10);
  expect([RunFrame(), RunFrame(), RunFrame()]).toEqual(['long', 'a b c', 'd']);
});

test('a delayed task runs when its delay is over', () => {
  AddLoggingTask('later', FIRST_PRIORITY, 0, 20);
  AddLoggingTask('now', NORMAL_PRIORITY);
  expect([RunFrame(), RunFrame()]).toEqual(['now', 'later']);
});

test('arguments and receiver reach the task', () => {
  const target = { Take: vi.fn() };
  TimeTaskMgr.AddTask(FIRST_PRIORITY, target.Take, [1, 'b'], target);
  TimeTaskMgr.AddTask(FIRST_PRIORITY, target.Take);
  RunFrame();
  expect(target.Take.mock.calls).toEqual([[], [1, 'b']]);
  expect(target.Take.mock.contexts).toEqual([undefined, target]);
});

test('RemoveTaskByType removes the scene’s tasks, also from within a task', () => {
  const other = 2;
  AddLoggingTask('kept, later in the queue', FIRST_PRIORITY, 0, 0, other);
  AddLoggingTask('dropped', FIRST_PRIORITY);
  AddLoggingTask('dropped next', FIRST_PRIORITY);
  TimeTaskMgr.AddTask(FIRST_PRIORITY, () => {
    calls.push('change');
    TimeTaskMgr.RemoveTaskByType(TYPE_SCENE);
    AddLoggingTask('new', FIRST_PRIORITY);
  });
  AddLoggingTask('dropped low');
  AddLoggingTask('dropped delayed', NORMAL_PRIORITY, 0, 1200);
  AddLoggingTask('kept', NORMAL_PRIORITY, 0, 0, other);
  expect([RunFrame(), RunFrame()]).toEqual(['change kept, later in the queue kept', 'new']);
  vi.advanceTimersByTime(2000);
  expect(RunFrame()).toBe('');
});

test('a task that throws is logged and removed', () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  AddLoggingTask('good', FIRST_PRIORITY);
  TimeTaskMgr.AddTask(FIRST_PRIORITY, 'no function' as never);
  expect([RunFrame(), RunFrame()]).toEqual(['good', '']);
  expect(errors).toHaveBeenCalledOnce();
  expect(errors.mock.calls[0][0]).toContain('TimeTaskMgr RunTask error:\t\t');
});
