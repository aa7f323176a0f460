/** Sets fields of an object. Unlike `Object.assign`, it accepts only fields that the object has. */
export function assign<T extends object>(target: T, ...values: NoInfer<Partial<T>>[]): T {
  return Object.assign(target, ...values);
}
