import { Fq } from '#engine/tool/fq';
import { ErrorText } from '#engine/tool/toolBase';

type Method = (...values: any[]) => unknown;

/** What a method takes and gives, as far as it is there already. */
export type Taken<Owner, Name> = Name extends keyof Owner
  ? Owner[Name] extends Method
    ? Parameters<Owner[Name]>
    : unknown[]
  : unknown[];
export type Given<Owner, Name, Otherwise = unknown> = Name extends keyof Owner
  ? Owner[Name] extends Method
    ? ReturnType<Owner[Name]> | undefined
    : Otherwise
  : Otherwise;

/** A part that fails doesn't keep the player from all that comes after it. */
export function Safely(what: string, act: () => void): void {
  try {
    act();
  } catch (error) {
    Fq.Error(ErrorText(`${what}:`, error));
  }
}

/**
 * Calls what a feature may want to know of the scene. Features join the client one by one; who isn't there is not told,
 * and one that fails doesn't keep the player out of the map.
 */
export function Tell<Owner extends object, Name extends string>(
  owner: Owner | null | undefined,
  method: Name,
  ...values: Taken<Owner, Name>
): Given<Owner, Name> {
  const Method = (owner as Record<string, unknown> | null | undefined)?.[method];
  if (typeof Method !== 'function') return undefined as Given<Owner, Name>;
  try {
    return Method.apply(owner, values);
  } catch (error) {
    Fq.Error(ErrorText(`${method}:`, error));
    return undefined as Given<Owner, Name>;
  }
}
