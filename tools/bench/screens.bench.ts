import { openGallery } from '../gallery/open.ts';

const keptLimit = 16;
const firstLimit = 50;
const refillLimit = 1;
/** Entries of the gallery whose data the screens show. */
const screens = { 'backpack/bag': 'BackpackPanelExt', 'backpack/gear': 'SampleTips', 'player/role': 'PlayerPanelExt' };

/** The milliseconds below which this share of the measurements lies. */
const quantile = (list: number[], share: number) => [...list].sort((a, b) => a - b)[Math.ceil(list.length * share) - 1];

/** Milliseconds to fill 35 cells of a full bag again. */
const refill = `(() => {
  const rounds = 200;
  const start = performance.now();
  for (let i = 0; i < rounds; i++) sampleBag._table.ReloadData();
  return ((performance.now() - start) / rounds) * (35 / 60);
})()`;

export default async function bench() {
  const { page, ask, close } = await openGallery();
  const results = [];
  for (const [entry, screen] of Object.entries(screens)) {
    await ask('show', entry);
    const firsts: number[] = [];
    const kept: number[] = [];
    for (let i = 0; i < 10; i++) {
      const times = await ask('times', screen, 10);
      firsts.push(times.first);
      kept.push(...times.kept);
    }
    results.push(
      { name: `${screen}, kept, opens in ${keptLimit} ms (p95)`, ratio: keptLimit / quantile(kept, 0.95), goal: 1 },
      { name: `${screen}, new, opens in ${firstLimit} ms (p95)`, ratio: firstLimit / quantile(firsts, 0.95), goal: 1 },
    );
  }
  await ask('show', 'backpack/bag');
  await page.evaluate(refill);
  const time = quantile([await page.evaluate(refill), await page.evaluate(refill), await page.evaluate(refill)], 0.5);
  await close();
  return [...results, { name: `35 cells of the bag refill in ${refillLimit} ms`, ratio: refillLimit / time, goal: 1 }];
}
