/**
 * The protocol's guard values, by which a server tells a client that follows its stream from one that replays or
 * injects. Client and server use this one module; a world with other rules replaces it.
 */

/** Sent in place of the counter: from the connection's send counter and the number of bytes after the length field. */
export function CheckWord(counter: number, length: number): number {
  let word = Math.imul(counter ^ 0x5bd1e995, 0x9e3779b1) ^ Math.imul(length + 0x7f4a7c15, 0x85ebca6b);
  word = Math.imul(word ^ (word >>> 15), 0xc2b2ae35);
  return word ^ (word >>> 13);
}

/** Where a main connection's send counter starts, from the values of the session message. */
export const SeedMain = (id1: number, id2: number, rnd: number): number => (id1 ^ (id2 << 7) ^ rnd) & 0x3fffffff;

/** Where the send counter of a connection to a battle server starts, from the values of the session message. */
export const SeedCross = (id1: number, id2: number, rnd: number): number =>
  (id2 ^ (id1 << 5) ^ (rnd >>> 3)) & 0x3fffffff;
