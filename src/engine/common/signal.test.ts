/*
 * Checks that a signal's listeners may add and remove others during a dispatch, and that those of
 * a destroyed context drop out.
 */
import { expect, test } from 'vitest';
import { Signal } from './signal';

test('listeners hear in order, each with its context, until they are removed', () => {
  const signal = new Signal<[number]>();
  const heard: string[] = [];
  function Hear(this: { name: string }, value: number) {
    heard.push(this.name + value);
  }
  const [a, b, c] = ['a', 'b', 'c'].map((name) => ({ name }));
  signal.Add(Hear, a);
  signal.Add(function (this: typeof b) {
    signal.Remove(Hear, c);
    signal.Add(Hear, this);
  }, b);
  signal.Add(Hear, c);
  signal.Dispatch(1);
  // The second listener has removed c's before its turn. The one that it added for b is in the new
  // list, which this round doesn't walk through, so it is first heard in the next.
  expect(heard).toEqual(['a1']);
  signal.Remove(Hear, a);
  signal.Dispatch(2);
  expect(heard).toEqual(['a1', 'b2']);
  // biome-ignore lint/plugin: adds members
  Object.assign(b, { destroyed: true });
  // Both kinds of listeners that are left have b as their context, so none remains to be called.
  signal.Dispatch(3);
  expect(heard).toHaveLength(2);
});
