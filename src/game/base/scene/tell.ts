/** Calls what a feature may want to know of the scene. Features join the client one by one; who isn't there is not told. */
export function Tell(owner: object | null | undefined, method: string, ...values: unknown[]): unknown {
  const Method = (owner as Record<string, unknown> | null | undefined)?.[method];
  return typeof Method === 'function' ? Method.apply(owner, values) : undefined;
}
