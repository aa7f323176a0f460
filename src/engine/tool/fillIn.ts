/** Fills "{@}" one after another, or else "{1}", "{2}" by number; what isn't given stays as written. */
export function FillIn<T extends string | null | undefined>(
  text: T,
  values?: readonly unknown[] | null,
  firstNumber = 1,
): T {
  if (!values || text == null) return text;
  const hasUnnumbered = text.includes('{@}');
  let filled: string = text;
  values.forEach((value, i) => {
    // By a function, since "$&" and the like in a value would be taken for more than text.
    filled = filled.replace(hasUnnumbered ? '{@}' : `{${i + firstNumber}}`, () => String(value ?? ''));
  });
  return filled as T;
}
