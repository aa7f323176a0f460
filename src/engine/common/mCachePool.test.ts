/*
 * Checks which objects a pool keeps, in which order it returns them, and which of their hooks it
 * calls on the way.
 */
import { expect, test } from 'vitest';
import { MCachePool } from './mCachePool';

/**
 * The three objects write their hook calls to one shared log, so the order across objects can be
 * checked too.
 */
function CreatePool() {
  const log: string[] = [];
  const Make = (name: string) => ({
    name,
    OnRecycle: () => log.push(`rest ${name}`),
    OnRevert: () => log.push(`wake ${name}`),
    Dispose: () => log.push(`dispose ${name}`),
  });
  const pool = new MCachePool<ReturnType<typeof Make>>();
  return { log, pool, a: Make('a'), b: Make('b'), c: Make('c') };
}

test('a pool without a size keeps nothing', () => {
  const { log, pool, a } = CreatePool();
  // The size starts at 0, so a pool disposes of everything until `SetSize` is called.
  expect([pool.Recycle(a), pool.Gain()]).toEqual([false, null]);
  expect(log).toEqual(['dispose a']);
});

test('the last object in comes out first, and those beyond the size are disposed of', () => {
  const { log, pool, a, b, c } = CreatePool();
  pool.SetSize(2);
  expect([a, b, c].map((o) => pool.Recycle(o))).toEqual([true, true, false]);
  expect([pool.Gain(), pool.Gain(), pool.Gain()]).toEqual([b, a, null]);
  expect(log).toEqual(['rest a', 'rest b', 'dispose c', 'wake b', 'wake a']);
  pool.Recycle(a);
  pool.Recycle(b);
  // `a` went in first, so it comes out here, where `Gain` would return `b`.
  expect(pool.GainShift()).toBe(a);
});

test('a smaller size keeps the oldest', () => {
  const { log, pool, a, b, c } = CreatePool();
  pool.SetSize(3);
  for (const o of [a, b, c]) pool.Recycle(o);
  pool.SetSize(1);
  // The slice skips the three "rest" entries written when the objects went in.
  expect([pool.GetItems(), log.slice(3)]).toEqual([[a], ['dispose b', 'dispose c']]);
  // A negative size is raised to 0, which empties the pool.
  pool.SetSize(-1);
  expect([pool.GetMax(), pool.GetNum()]).toEqual([0, 0]);
});
