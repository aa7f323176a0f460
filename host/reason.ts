/** What to tell of a failure: the network's are wrapped, and some have a code in place of words. */
export function reasonOf(error: unknown): string {
  const { cause, message, code } = error as Error & { code?: string };
  return cause instanceof Error ? reasonOf(cause) : message || code || 'unknown';
}
