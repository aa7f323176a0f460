import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test } from 'vitest';
import { daily } from './kept.ts';
import type { Role } from './role.ts';
import { Store } from './store.ts';

const folder = mkdtempSync(join(tmpdir(), 'store-'));
afterAll(() => rmSync(folder, { recursive: true }));

/** Two programs, the second of which has other initial values. */
async function restart(save: (store: Store) => void, load: (store: Store) => void): Promise<void> {
  for (const use of [save, load]) {
    const store = new Store(folder);
    use(store);
    await store.close();
  }
}

test('a saved state keeps what it has, and what it lacks begins as declared', async () => {
  const cases: Record<string, [initial: object, saved: object, expected: object]> = {
    field: [{ gold: 0, silver: 3 }, { gold: 5 }, { gold: 5, silver: 3 }],
    part: [
      { chat: { isMuted: false, range: 31 } },
      { chat: { isMuted: true } },
      { chat: { isMuted: true, range: 31 } },
    ],
    list: [{ taken: [1, 2, 3] }, { taken: [7] }, { taken: [7] }],
    byId: [{ cards: {} }, { cards: { 7: { level: 1 } } }, { cards: { 7: { level: 1 } } }],
    absent: [{ spot: { x: 1 } }, { spot: null }, { spot: null }],
  };
  const keys = Object.keys(cases);
  await restart(
    (store) => keys.forEach((key) => void store.getOrCreate(key, () => cases[key][1])),
    (store) =>
      expect(keys.map((key) => store.getOrCreate(key, () => cases[key][0]))).toEqual(keys.map((key) => cases[key][2])),
  );
});

test('a new field of today’s state is there before midnight', async () => {
  const todaysSign = daily('signInTest', () => ({ isSigned: false, count: 0 }));
  const roleIn = (store: Store) =>
    ({
      world: { date: Date.now() },
      state: (name: string, initial: () => object) => store.getOrCreate(name, initial),
    }) as Role;
  await restart(
    (store) => {
      const today = todaysSign(roleIn(store));
      today.isSigned = true;
      delete (today as Partial<typeof today>).count;
    },
    (store) => expect(todaysSign(roleIn(store))).toEqual({ isSigned: true, count: 0 }),
  );
});
