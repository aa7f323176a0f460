/** Appends an element that isn't in the list yet. Returns true if it did. */
export function AddArrayElement<T>(array: T[], element: T): boolean {
  if (array.includes(element)) return false;
  array.push(element);
  return true;
}

export function DelArrayElement<T>(array: T[], element: T): boolean {
  const at = array.indexOf(element);
  if (at < 0) return false;
  array.splice(at, 1);
  return true;
}

export const HasArrayElement = <T>(array: readonly T[], element: T): boolean => array.includes(element);

/** Shuffles the list in place. Every order is equally likely. */
export function Shuffle<T>(list: T[]): T[] {
  for (let p = list.length - 1; p > 0; p--) {
    const j = Math.floor(Math.random() * (p + 1));
    [list[p], list[j]] = [list[j], list[p]];
  }
  return list;
}
