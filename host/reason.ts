/** The message of an error. Network errors are wrapped, and some have a code instead of a message. */
export function reasonOf(error: unknown): string {
  const { cause, message, code } = error as Error & { code?: string };
  return cause instanceof Error ? reasonOf(cause) : message || code || 'unknown';
}
