import { timingSafeEqual } from 'node:crypto';

/** Takes as long for a good guess as for a bad one. */
export function isSameSecret(given: string, own: string): boolean {
  const [a, b] = [Buffer.from(given), Buffer.from(own)];
  return a.length === b.length && timingSafeEqual(a, b);
}
