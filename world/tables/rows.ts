import type { Codec } from '../../src/engine/net/codec.ts';
import type { Columns } from '../../src/game/data/table.ts';

/** The parts of a table class that its rows need. */
export interface Table {
  readonly packName: string;
  readonly key: string;
  readonly columns: Columns;
}

type Cell<C> =
  C extends Codec<infer T>
    ? [T] extends [number]
      ? number
      : [T] extends [string | null]
        ? string | number | null
        : number
    : never;

/** A row as it is written here. Columns that it leaves out are 0 or null. */
export type Row<T extends Table> = { readonly [K in keyof T['columns']]?: Cell<T['columns'][K]> };

export class Rows {
  constructor(
    readonly table: Table,
    readonly list: readonly Readonly<Record<string, unknown>>[],
  ) {}
}

/** Creates the rows of a table. An unknown column is an error of the compiler, also in rows that a function returns. */
export function rows<T extends Table, R extends Row<T>>(
  table: T,
  list: readonly (R & { readonly [K in Exclude<keyof R, keyof T['columns']>]: never })[],
): Rows {
  return new Rows(table, list);
}

/** The member of a list with this name. Throws if there is none. */
export function findNamed<T extends { readonly name: string }>(list: readonly T[], name: string): T {
  const match = list.find((one) => one.name === name);
  if (!match) throw new Error(`nothing is called ${name}`);
  return match;
}

/** All whole numbers from `first` to `last`. */
export const range = (first: number, last: number): number[] =>
  Array.from({ length: last - first + 1 }, (_, i) => first + i);

/** Rounds to three significant digits, which are easier to read. */
export function roundToThreeDigits(value: number): number {
  const step = 10 ** Math.max(0, Math.floor(Math.log10(Math.abs(value) || 1)) - 2);
  return Math.round(value / step) * step;
}
