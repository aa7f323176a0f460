import {
  AttributesOfSteps,
  ComputeAttributesAndPower,
  type DisguiseStep,
  maxRank,
  starsPerRank,
  UpgradeRowOf,
} from '../../src/game/module/disguise/disguiseSteps.ts';
import { ParseUtil } from '../../src/game/utils/parseUtil.ts';
import { openTables } from '../../world/tables/build.ts';
import { disguises } from '../../world/tables/disguises.ts';

const maxFirstReadMs = 10;
const whole: DisguiseStep = { rank: maxRank, star: starsPerRank };
const ids = disguises.map((_, i) => i + 1);

/** Returns the sum of the attribute values of all ranks and stars, read row by row. */
function sumRowByRow(id: number): number {
  let sum = 0;
  for (let rank = 1; rank <= maxRank; rank++)
    for (let star = 0; star <= starsPerRank; star++)
      for (const { value } of ParseUtil.ReadAttributes(UpgradeRowOf(id, { rank, star })?.q_attribute)) sum += value;
  return sum;
}

function measure(act: (id: number) => unknown): number {
  const start = performance.now();
  for (const id of ids) act(id);
  return performance.now() - start;
}

export default async function bench() {
  openTables();
  // The tables are read at the first use.
  measure(sumRowByRow);
  const first = measure((id) => AttributesOfSteps(id, whole));
  const again = Math.min(
    ...Array.from({ length: 50 }, () => measure((id) => ComputeAttributesAndPower(id, whole, () => 1))),
  );
  const plain = Math.min(...Array.from({ length: 20 }, () => measure(sumRowByRow)));
  return [
    {
      name: `every face with all its stars is read once in ${maxFirstReadMs} ms`,
      ratio: maxFirstReadMs / first,
      goal: 1,
    },
    { name: 'what all faces give, beside reading their stars', ratio: plain / again, goal: 20 },
  ];
}
