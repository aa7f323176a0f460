import { Fq } from '#engine/tool/fq';
import { ErrorText } from '#engine/tool/toolBase';

/**
 * Calls what a feature may want to know of the scene. Features join the client one by one; who isn't there is not told,
 * and one that fails doesn't keep the player out of the map.
 */
export function Tell(owner: object | null | undefined, method: string, ...values: unknown[]): unknown {
  const Method = (owner as Record<string, unknown> | null | undefined)?.[method];
  if (typeof Method !== 'function') return undefined;
  try {
    return Method.apply(owner, values);
  } catch (error) {
    Fq.Error(ErrorText(`${method}:`, error));
    return undefined;
  }
}
