/**
 * Part of a value, down to four levels. Functions may be replaced by any other. `Depth` has an element for each level
 * above this one.
 */
type PartOf<T, Depth extends 1[] = []> = T extends (...args: never[]) => unknown
  ? (...args: any[]) => unknown
  : T extends object
    ? Depth['length'] extends 4
      ? any
      : { [Field in keyof T]?: PartOf<T[Field], [...Depth, 1]> }
    : T;

/**
 * Sets fields of an object for a test, with only those parts of their values that the test needs. The compiler refuses
 * names that don't exist.
 */
export function patch<T extends object>(target: T, ...values: NoInfer<PartOf<T>>[]): T {
  return Object.assign(target, ...values);
}
