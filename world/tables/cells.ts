/** Attributes by their ids in texts and messages (`EnumAttribute`). */
export const attributeIds = {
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

export type Attributes = { readonly [K in keyof typeof attributeIds]?: number };

/** Formats attributes as `{1:20,7:100,}`. Some readers need the last comma. */
export const attributeText = (values: Attributes): string =>
  `{${Object.entries(values)
    .map(([name, value]) => `${attributeIds[name as keyof Attributes]}:${Math.round(value)},`)
    .join('')}}`;

/** Rounds an attribute; HP to even numbers, since a point of HP is worth half a point of combat power. */
const roundAttribute = (name: string, value: number) =>
  name === 'life' ? 2 * Math.round(value / 2) : Math.round(value);

/** Multiplies all attributes. */
export const multiplyAttributes = (values: Attributes, factor: number): Attributes =>
  Object.fromEntries(Object.entries(values).map(([name, value]) => [name, roundAttribute(name, value * factor)]));

export type Goods = readonly [item: number, count?: number, job?: number];

/** Formats an item list for rewards. Items in it are bound, currencies can't be. */
export const goodsText = (...list: readonly Goods[]): string =>
  JSON.stringify(list.map(([mod, num = 1, job]) => ({ mod, num, ...(mod > 0 && { bind: 1 }), ...(job && { job }) })));

/** Formats an item list for columns that have each entry as [item, count, bound]. */
export const goodsTriples = (...list: readonly Goods[]): string =>
  JSON.stringify(list.map(([mod, num = 1]) => [mod, num, 1]));

export const toJson = (value: unknown): string => JSON.stringify(value);

/**
 * Columns for random attributes: the chances of none to three of them in percent, each a tenth of the piece's own, but
 * never 0.
 */
export const randomAttributeColumns = (baseAttributes: Attributes) => ({
  q_extraNum: toJson([70, 21, 7, 2]),
  q_extraAttributes: attributeText(
    Object.fromEntries(
      Object.entries(multiplyAttributes(baseAttributes, 0.1)).map(([name, value]) => [name, Math.max(1, value)]),
    ),
  ),
});
