import { openGallery } from '../gallery/open.ts';

const maxReopenMs = 16;
const maxFirstOpenMs = 50;
const maxRefillMs = 1;
/** The measured screens, each by the gallery entry that loads its data. */
const screens = {
  'backpack/bag': 'BackpackPanelExt',
  'backpack/gear': 'SampleItemCard',
  'player/role': 'PlayerPanelExt',
};

/** Returns the value that this share of the measurements doesn't exceed. */
const quantile = (list: number[], share: number) => [...list].sort((a, b) => a - b)[Math.ceil(list.length * share) - 1];

/** Page script that measures the milliseconds to fill 35 cells of a full bag again. */
const refillScript = `(() => {
  const rounds = 200;
  const start = performance.now();
  for (let i = 0; i < rounds; i++) sampleBagWindow._table.ReloadData();
  return ((performance.now() - start) / rounds) * (35 / 60);
})()`;

export default async function bench() {
  const { page, ask, close } = await openGallery();
  const results = [];
  for (const [entry, screen] of Object.entries(screens)) {
    await ask('show', entry);
    const firstOpenMs: number[] = [];
    const keptOpenMs: number[] = [];
    for (let i = 0; i < 10; i++) {
      const times = await ask('measureOpening', screen, 10);
      firstOpenMs.push(times.firstMs);
      keptOpenMs.push(...times.keptMs);
    }
    results.push(
      {
        name: `${screen} reopens in ${maxReopenMs} ms (p95)`,
        ratio: maxReopenMs / quantile(keptOpenMs, 0.95),
        goal: 1,
      },
      {
        name: `${screen} opens the first time in ${maxFirstOpenMs} ms (p95)`,
        ratio: maxFirstOpenMs / quantile(firstOpenMs, 0.95),
        goal: 1,
      },
    );
  }
  await ask('show', 'backpack/bag');
  await page.evaluate(refillScript);
  const refillMs = quantile(
    [await page.evaluate(refillScript), await page.evaluate(refillScript), await page.evaluate(refillScript)],
    0.5,
  );
  await close();
  return [
    ...results,
    { name: `35 cells of the bag refill in ${maxRefillMs} ms`, ratio: maxRefillMs / refillMs, goal: 1 },
  ];
}
