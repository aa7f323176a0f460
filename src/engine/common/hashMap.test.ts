/*
 * Checks the order in which keys are listed, how the count follows changes, and how absent keys
 * read.
 */
import { expect, test } from 'vitest';
import { HashMap } from './hashMap';

/**
 * Each value is its key after a "v", so one expected order serves for both keys and values.
 */
const MapWithKeys = (...keys: (string | number)[]) => {
  const map = new HashMap<string>();
  for (const key of keys) map.Put(key, `v${key}`);
  return map;
};

// Only the plain decimal text of an array index is sorted as a number: "05" and "1.5" stay among
// the texts. The largest such index is 4294967294, so 4294967295 and -1 keep the order in which
// they were put.
test.each([
  [
    [10, 2, 'b', 'a'],
    ['2', '10', 'b', 'a'],
  ],
  [
    ['05', 5],
    ['5', '05'],
  ],
  [
    [-1, 4294967295, 4294967294, 0],
    ['0', '4294967294', '-1', '4294967295'],
  ],
  [
    ['00000000000000ff', '1.5', 7],
    ['7', '00000000000000ff', '1.5'],
  ],
  [
    ['__proto__', 'constructor', 'toString'],
    ['__proto__', 'constructor', 'toString'],
  ],
])('keys put in the order %j are listed as %j', (keys, order) => {
  const map = MapWithKeys(...keys);
  expect(map.Keys()).toEqual(order);
  expect(map.Values()).toEqual(order.map((key) => `v${key}`));
  const seen: string[] = [];
  map.EachKey((key) => seen.push(key));
  map.EachValue((value) => seen.push(value));
  expect(seen).toEqual([...map.Keys(), ...map.Values()]);
  expect(map.Size()).toBe(keys.length);
});

test('a replaced value keeps its place, a key put again goes to the end', () => {
  const map = MapWithKeys('a', 'b', 'c');
  map.Put('a', 'new');
  expect(map.Values()).toEqual(['new', 'vb', 'vc']);
  map.Remove('a');
  // Removing an absent key must not lower the count: three keys less one real removal leave 2.
  map.Remove('a');
  map.Remove('never there');
  expect(map.Size()).toBe(2);
  map.Put('a', 'again');
  expect(map.Keys()).toEqual(['b', 'c', 'a']);
});

test('numbers and their texts are one key; an absent key reads as null, as a null value does', () => {
  const map = new HashMap<string | null>();
  map.Put(5, 'five');
  expect(map.Get('5')).toBe('five');
  // "toString" isn't found because the entries have no prototype to inherit it from.
  expect([map.Get('toString'), map.ContainsKey('toString')]).toEqual([null, false]);
  map.Put('none', null);
  expect([map.Get('none'), map.ContainsKey('none'), map.Size()]).toEqual([null, true, 2]);
  map.Clear();
  expect([map.IsEmpty(), map.Keys(), map.Get(5)]).toEqual([true, [], null]);
});
