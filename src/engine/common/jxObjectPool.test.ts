/*
 * Follows two records through a pool with room for one: what it accepts, what it refuses with an
 * error, and what it hands out.
 */
import { expect, test, vi } from 'vitest';
import { JxObjectPool } from './jxObjectPool';

class Cell {
  bInPool = false;
  Clean = vi.fn();
  Dispose = vi.fn();
}

test('a pool keeps objects up to its limit, returns the last one first, and makes new ones when empty', () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const pool = new JxObjectPool(1, Cell);
  const [x, y] = [new Cell(), new Cell()];
  pool.Push(x);
  expect([x.Clean.mock.calls.length, x.bInPool, pool.Length()]).toEqual([1, true, 1]);

  pool.Push(x);
  pool.Push(null as never);
  // The copy has the fields of `y` but isn't an instance of `Cell`, so it is refused like the
  // other two and the length stays 1.
  pool.Push({ ...y } as never);
  expect(errors.mock.calls.map(([text]) => text.split('\n')[0])).toEqual([
    '[[ERROR]] ObjectPool cell in pool!',
    '[[ERROR]] ObjectPool cell is null!',
    "[[ERROR]] ObjectPool cell isn't thie specify Class!",
  ]);
  expect(pool.Length()).toBe(1);

  // The only place is taken, so `y` is disposed of and never marked as pooled.
  pool.Push(y);
  expect([y.Dispose.mock.calls.length, y.bInPool]).toEqual([1, false]);
  expect(pool.Pop()).toBe(x);
  expect(x.bInPool).toBe(false);
  const fresh = pool.Pop();
  expect([fresh instanceof Cell, fresh === x || fresh === y]).toEqual([true, false]);
});
