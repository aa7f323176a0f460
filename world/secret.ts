import { timingSafeEqual } from 'node:crypto';

/** Compares in constant time, so that response times don't help to guess the secret. */
export function isSameSecret(given: string, own: string): boolean {
  const [a, b] = [Buffer.from(given), Buffer.from(own)];
  return a.length === b.length && timingSafeEqual(a, b);
}
