import { Q_global } from '#game/data/bean/global';
import { Q_skill_model } from '#game/data/bean/skills';
import { ParseUtil } from './parseUtil';

/** Values of attributes, by the attribute's number. */
export type Attributes = Map<number, number>;

/** Key for combat power that skills add directly. No attribute has this number. */
export const directPowerKey = 0;
const ratesRowId = 35;
/** Power is rounded to a millionth, since sums like 103.00000000000001 would be shown with all their digits. */
const roundingFactor = 1_000_000;
let cachedRates: { text?: string | null; rates: ReadonlyMap<number, number> } = {
  rates: new Map([[directPowerKey, 1]]),
};

function GetPowerRates(): ReadonlyMap<number, number> {
  const text = Q_global.Get(ratesRowId)?.q_string_value;
  if (text !== cachedRates.text) {
    const pairs = ParseUtil.ReadLists(text, ',').map(([id, rate]): [number, number] => [Number(id), Number(rate)]);
    cachedRates = { text, rates: new Map([...pairs, [directPowerKey, 1]]) };
  }
  return cachedRates.rates;
}

/** Combat power of one point of an attribute. */
export const PowerPerPointOf = (type: number): number => GetPowerRates().get(type) ?? 0;

/** Combat power (战力) of attributes. Client and server both use this function. */
export function PowerOf(attributes: Iterable<readonly [type: number, value: number]>): number {
  const rates = GetPowerRates();
  let power = 0;
  for (const [type, value] of attributes) power += value * (rates.get(type) ?? 0);
  return Math.round(power * roundingFactor) / roundingFactor;
}

type Pairs = readonly (readonly [type: number, value: number])[];
const pairsByText = new Map<string, Pairs>();

/** Reads a table cell. Each text is read only once. */
function ReadPairs(text: string): Pairs {
  let pairs = pairsByText.get(text);
  if (!pairs) {
    pairs = [...text.matchAll(/(\d+)\s*:\s*(-?[\d.]+)/g)].map(([, type, value]) => [Number(type), Number(value)]);
    pairsByText.set(text, pairs);
  }
  return pairs;
}

export const AddAttribute = (sum: Attributes, type: number, value: number): void =>
  void sum.set(type, (sum.get(type) ?? 0) + value);

/** Reads `{1:20,7:100,}` into the sum, as many times as it counts. */
export function AddAttributeText(sum: Attributes, text: string | null | undefined, times = 1): void {
  if (text) for (const [type, value] of ReadPairs(text)) AddAttribute(sum, type, value * times);
}

/** What a skill gives at a level: attributes, and power for having mastered it. */
export function AddSkillAttributes(sum: Attributes, skill: number | string, level: number): void {
  const row = Q_skill_model.Get(`${skill}_${level}`);
  if (!row) return;
  AddAttributeText(sum, row.q_attribute);
  if (row.q_fight_bonus) AddAttribute(sum, directPowerKey, row.q_fight_bonus);
}

export function SkillPower(skill: number, level: number): number {
  const sum: Attributes = new Map();
  AddSkillAttributes(sum, skill, level);
  return PowerOf(sum);
}
