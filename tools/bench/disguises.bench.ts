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
const lastStep: DisguiseStep = { rank: maxRank, star: starsPerRank };
const disguiseIds = disguises.map((_, i) => i + 1);

/** Returns the sum of the attribute values of all ranks and stars, read row by row. */
function sumRowByRow(id: number): number {
  let sum = 0;
  for (let rank = 1; rank <= maxRank; rank++)
    for (let star = 0; star <= starsPerRank; star++)
      for (const { value } of ParseUtil.ReadAttributes(UpgradeRowOf(id, { rank, star })?.q_attribute)) sum += value;
  return sum;
}

function measureMs(action: (id: number) => unknown): number {
  const start = performance.now();
  for (const id of disguiseIds) action(id);
  return performance.now() - start;
}

export default async function bench() {
  openTables();
  // The first use reads the tables, which isn't measured.
  measureMs(sumRowByRow);
  const firstReadMs = measureMs((id) => AttributesOfSteps(id, lastStep));
  const cachedReadMs = Math.min(
    ...Array.from({ length: 50 }, () => measureMs((id) => ComputeAttributesAndPower(id, lastStep))),
  );
  const rowByRowMs = Math.min(...Array.from({ length: 20 }, () => measureMs(sumRowByRow)));
  return [
    {
      name: `the attributes of every disguise with all stars are read the first time in ${maxFirstReadMs} ms`,
      ratio: maxFirstReadMs / firstReadMs,
      goal: 1,
    },
    {
      name: 'cached attributes of all disguises, compared with reading their rows',
      ratio: rowByRowMs / cachedReadMs,
      goal: 20,
    },
  ];
}
