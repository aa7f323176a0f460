import { EnumAttribute } from '#game/data/attributeIds';
import { Q_disguise, Q_disguise_upgrade } from '#game/data/bean/disguise';
import { ParseUtil } from '#game/utils/parseUtil';
import { PowerOf } from '#game/utils/power';

export const maxRank = 10;
export const starsPerRank = 10;

/** The rank and star of a disguise. */
export interface DisguiseStep {
  rank: number;
  star: number;
}

/** Returns the next star, after the tenth the next rank, or null at the end. */
export function StepAfter({ rank, star }: DisguiseStep): DisguiseStep | null {
  const next = star < starsPerRank ? { rank, star: star + 1 } : { rank: rank + 1, star: 0 };
  return next.rank <= maxRank ? next : null;
}

const KeyOf = (id: number, { rank, star }: DisguiseStep) => `${id}_${rank}_${star}`;
export const UpgradeRowOf = (id: number, step: DisguiseStep): Q_disguise_upgrade | undefined =>
  Q_disguise_upgrade.Get(KeyOf(id, step));

/** Values by attribute (`EnumAttribute`). */
export type AttributeSums = ReadonlyMap<number, number>;

const cachedSums = new Map<string, AttributeSums>();

function StepBefore({ rank, star }: DisguiseStep): DisguiseStep | null {
  if (star > 0) return { rank, star: star - 1 };
  return rank > 1 ? { rank: rank - 1, star: starsPerRank } : null;
}

/** Returns the attributes that all steps up to this one add. Sums are cached, since tables don't change. */
export function AttributesOfSteps(id: number, step: DisguiseStep): AttributeSums {
  const cachedSum = cachedSums.get(KeyOf(id, step));
  if (cachedSum) return cachedSum;
  let sumBefore: AttributeSums | undefined;
  const rows = [];
  for (let current: DisguiseStep | null = step; current && !sumBefore; current = StepBefore(current)) {
    sumBefore = cachedSums.get(KeyOf(id, current));
    if (!sumBefore) rows.push(UpgradeRowOf(id, current));
  }
  const sum = new Map(sumBefore);
  for (const row of rows)
    for (const { type, value } of ParseUtil.ReadAttributes(row?.q_attribute))
      sum.set(type, (sum.get(type) ?? 0) + value);
  cachedSums.set(KeyOf(id, step), sum);
  return sum;
}

const { ATTACK, DEFEND, MAX_BASEHP, CRIT, CRIT_DAMAGE_BONUS } = EnumAttribute;
const powerAttributes = [ATTACK, DEFEND, MAX_BASEHP, CRIT, CRIT_DAMAGE_BONUS];

/** Returns the attributes that an owned disguise adds, and their combat power. */
export function ComputeAttributesAndPower(id: number, step: DisguiseStep | null) {
  const base = new Map(
    ParseUtil.ReadAttributes(Q_disguise.Get(id)?.q_attribute).map(({ type, value }) => [type, value]),
  );
  const stars = step ? AttributesOfSteps(id, step) : new Map<number, number>();
  const values = [ATTACK, DEFEND, MAX_BASEHP].map((type) => (base.get(type) ?? 0) + (stars.get(type) ?? 0));
  const starPower = PowerOf(powerAttributes.map((type) => [type, stars.get(type) ?? 0]));
  return { power: PowerOf(base) + Math.ceil(starPower), values };
}
