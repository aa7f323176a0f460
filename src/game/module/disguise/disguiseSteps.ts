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

const KeyOf = (id: number, { rank, star }: Step) => `${id}_${rank}_${star}`;
export const RowOf = (id: number, step: Step): Q_disguise_upgrade | undefined =>
  Q_disguise_upgrade.Get(KeyOf(id, step));

/** By the numbers of the attributes. */
export type Sum = ReadonlyMap<number, number>;

const sums = new Map<string, Sum>();

function StepBefore({ rank, star }: Step): Step | null {
  if (star) return { rank, star: star - 1 };
  return rank > 1 ? { rank: rank - 1, star: starsOfRank } : null;
}

/** What all steps up to this one have added. Tables don't change: each star is read once on the way up. */
export function StarsOf(id: number, step: Step): Sum {
  const known = sums.get(KeyOf(id, step));
  if (known) return known;
  let begun: Sum | undefined;
  const rows = [];
  for (let at: Step | null = step; at && !begun; at = StepBefore(at)) {
    begun = sums.get(KeyOf(id, at));
    if (!begun) rows.push(RowOf(id, at));
  }
  const sum = new Map(begun);
  for (const row of rows)
    for (const { type, value } of ParseUtil.ReadAttributes(row?.q_attribute))
      sum.set(type, (sum.get(type) ?? 0) + value);
  sums.set(KeyOf(id, step), sum);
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
