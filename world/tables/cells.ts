/** Attributes by the numbers under which texts and messages name them. */
export const attribute = {
  attack: 1,
  defence: 2,
  crit: 3,
  antiCrit: 4,
  dodge: 5,
  hit: 6,
  life: 7,
  attackSpeed: 8,
  moveSpeed: 9,
  holyDamage: 10,
  damageBonus: 11,
  damageReduce: 12,
  recovery: 13,
  critDamage: 14,
  critReduce: 15,
  expBonus: 16,
  skillBonus: 17,
} as const;

export type Attributes = { readonly [K in keyof typeof attribute]?: number };

/** {1:20,7:100,}: some readers count on the last comma. */
export const attributes = (values: Attributes): string =>
  `{${Object.entries(values)
    .map(([name, value]) => `${attribute[name as keyof Attributes]}:${Math.round(value)},`)
    .join('')}}`;

/** A point of life is worth half a point of power: even numbers of them make whole ones. */
const whole = (name: string, value: number) => (name === 'life' ? 2 * Math.round(value / 2) : Math.round(value));

/** The same for several at once: every value grows by one factor. */
export const times = (values: Attributes, factor: number): Attributes =>
  Object.fromEntries(Object.entries(values).map(([name, value]) => [name, whole(name, value * factor)]));

export type Goods = readonly [item: number, count?: number, job?: number];

/** An item list. Rewards are bound to who earns them; currencies know no such mark. */
export const goods = (...list: readonly Goods[]): string =>
  JSON.stringify(list.map(([mod, num = 1, job]) => ({ mod, num, ...(mod > 0 && { bind: 1 }), ...(job && { job }) })));

/** A list for several readers that want each stack as [item, count, bound]. */
export const drops = (...list: readonly Goods[]): string => JSON.stringify(list.map(([mod, num = 1]) => [mod, num, 1]));

export const json = (value: unknown): string => JSON.stringify(value);

/** A found piece may be better than its kind, by one part in ten or more: how likely by none, one, two and three. */
export const luck = (gives: Attributes) => ({
  q_extraNum: json([70, 21, 7, 2]),
  q_extraAttributes: attributes(times(gives, 0.1)),
});
