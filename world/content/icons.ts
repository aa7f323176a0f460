import { functionIcons, itemIcons, skillIcons } from '../art/ui/kit.ts';

const numbered = <N extends string>(table: Record<N, unknown>, first: number) =>
  Object.fromEntries(Object.keys(table).map((name, i) => [name, first + i])) as Record<N, number>;

/** Icons by what they show, with the numbers by which tables name them. */
export const itemIcon = numbered(itemIcons, 1001);
export const skillIcon = numbered(skillIcons, 101);
export const functionIcon = numbered(functionIcons, 1);
