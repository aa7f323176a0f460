import { openGallery } from '../gallery/open.ts';

/**
 * Gallery entries that show data from a message, with the maximum milliseconds for handling it, and the name of the
 * result.
 */
const cases = [
  ['guild/list', 5, 'a list of 200 guilds updates'],
  ['guild/members', 5, 'a list of 70 guild members updates'],
  ['guild/applicants', 5, 'a list of 100 applicants updates'],
  ['team/quickTeam', 5, 'a list of 60 teams updates'],
  ['team/nobodyNear', 5, 'a list of 100 nearby players updates'],
  ['lobby/raids', 4, 'the lobby with 30 teams updates'],
  ['lobby/invite', 1, '200 guild members are filtered for an invitation'],
  ['wars/territory', 1, 'the tracker of the city war updates'],
  ['wars/royalCity', 1, 'the tracker of the royal war updates'],
] as const;
const maxKeptOpenMs = 16;
const maxFirstOpenMs = 50;
/** The smallest difference that the browser's clock can measure. Shorter times count as this. */
const clockStepMs = 0.005;

const measureScript = `(() => {
  const rounds = 50;
  const start = performance.now();
  for (let i = 0; i < rounds; i++) measuredAction();
  return (performance.now() - start) / rounds;
})()`;

const median = (list: number[]) => [...list].sort((a, b) => a - b)[Math.floor(list.length / 2)];

export default async function bench() {
  const { page, ask, close } = await openGallery();
  const results = [];
  for (const [entry, maxMs, resultName] of cases) {
    await ask('show', entry);
    await page.evaluate(measureScript);
    const measuredMs: number = await page.evaluate(measureScript);
    results.push({ name: `${resultName} in ${maxMs} ms`, ratio: maxMs / Math.max(measuredMs, clockStepMs), goal: 1 });
  }
  await ask('show', 'guild/hall');
  const firstOpenMs: number[] = [];
  const keptOpenMs: number[] = [];
  for (let i = 0; i < 5; i++) {
    const times = await ask('measureOpening', 'GuildPanelExt', 10);
    firstOpenMs.push(times.firstMs);
    keptOpenMs.push(...times.keptMs);
  }
  await close();
  return [
    ...results,
    {
      name: `the guild window reopens in ${maxKeptOpenMs} ms`,
      ratio: maxKeptOpenMs / median(keptOpenMs),
      goal: 1,
    },
    {
      name: `the guild window opens the first time in ${maxFirstOpenMs} ms`,
      ratio: maxFirstOpenMs / median(firstOpenMs),
      goal: 1,
    },
  ];
}
