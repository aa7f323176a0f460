import { EnumAttribute } from '#game/data/attributeIds';
import { Q_disguise, Q_disguise_upgrade } from '#game/data/bean/disguise';
import { ParseUtil } from '#game/utils/parseUtil';

export const topRank = 10;
export const starsOfRank = 10;

/** How far a disguise has come on its chart. */
export interface Step {
  rank: number;
  star: number;
}

/** Another star, or after the tenth the break-through into the next rank; nothing at the end of the chart. */
export function StepAfter({ rank, star }: Step): Step | null {
  if (star < starsOfRank) return { rank, star: star + 1 };
  return rank < topRank ? { rank: rank + 1, star: 0 } : null;
}

export const RowOf = (id: number, { rank, star }: Step): Q_disguise_upgrade | undefined =>
  Q_disguise_upgrade.Get(`${id}_${rank}_${star}`);

/** By the numbers of the attributes. */
export type Sum = ReadonlyMap<number, number>;

const sums = new Map<string, Sum>();

function StepBefore({ rank, star }: Step): Step | null {
  if (star) return { rank, star: star - 1 };
  return rank > 1 ? { rank: rank - 1, star: starsOfRank } : null;
}

/** What all steps up to this one have added. Tables don't change: each is read once. */
export function StarsOf(id: number, step: Step): Sum {
  const key = `${id}_${step.rank}_${step.star}`;
  const known = sums.get(key);
  if (known) return known;
  const before = StepBefore(step);
  const sum = new Map(before ? StarsOf(id, before) : []);
  for (const { type, value } of ParseUtil.ReadAttributes(RowOf(id, step)?.q_attribute))
    sum.set(type, (sum.get(type) ?? 0) + value);
  sums.set(key, sum);
  return sum;
}

const { ATTACK, DEFEND, MAX_BASEHP, CRIT, CRIT_DAMAGE_BONUS } = EnumAttribute;
const counted = [ATTACK, DEFEND, MAX_BASEHP, CRIT, CRIT_DAMAGE_BONUS];

/** What a disguise gives whoever has it, and the fight power that this makes. */
export function StrengthOf(id: number, step: Step | null, RateOf: (type: number) => number) {
  const base = new Map(
    ParseUtil.ReadAttributes(Q_disguise.Get(id)?.q_attribute).map(({ type, value }) => [type, value]),
  );
  const stars = step ? StarsOf(id, step) : new Map<number, number>();
  const values = [ATTACK, DEFEND, MAX_BASEHP].map((type) => (base.get(type) ?? 0) + (stars.get(type) ?? 0));
  const own = [...base].reduce((power, [type, value]) => power + value * RateOf(type), 0);
  const won = counted.reduce((power, type) => power + (stars.get(type) ?? 0) * RateOf(type), 0);
  return { power: own + Math.ceil(won), values };
}
