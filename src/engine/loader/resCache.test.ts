/*
 * Checks that adding an owner to a cached resource drops those disposed before, so that of three
 * only the last counts.
 */
import { expect, test } from 'vitest';
import { LoadType, ResCache } from './resCache';

test('a resource that stays in use forgets its disposed owners', () => {
  const cache = new ResCache();
  for (let i = 0; i < 3; i++) {
    const owner = { bDispose: false };
    cache.Add('res/hit.mp3', owner, {}, LoadType.Sound);
    owner.bDispose = i < 2;
  }
  expect(cache.Describe()).toBe('res/hit.mp3 1');
});
