import { openGallery } from '../gallery/open.ts';

const maxStepMs = 8;
const maxPageChangeMs = 16;
/** The smallest difference that the browser's clock can measure. Shorter times count as this. */
const clockStepMs = 0.1;

/**
 * Page script that measures the milliseconds of each step while the tower is scrolled quickly from one end to the other
 * and back.
 */
const scrollTowerScript = `(() => {
  const { _scrollView: tower, _floors, _floorWidth } = sampleDungeonWindow.wendingPanel;
  const top = (_floors.length - 3) * _floorWidth;
  return Array.from({ length: 1000 }, (_, i) => {
    const start = performance.now();
    tower.ScrollTo(top * Math.abs(Math.sin(i / 40)), 0);
    return performance.now() - start;
  });
})()`;

/**
 * Page script that measures the milliseconds until the page of the advancement dungeons with its thirty cells shows
 * again. Each page sends requests, which are limited per second.
 */
const showAdvancementPageScript = `(async () => {
  const trials = 2;
  const tower = 5;
  const times = [];
  for (let i = 0; i < 20; i++) {
    sampleDungeonWindow.ChangeView(tower);
    const start = performance.now();
    sampleDungeonWindow.ChangeView(trials);
    times.push(performance.now() - start);
    await new Promise((done) => setTimeout(done, 160));
  }
  return times;
})()`;

const p95MsOf = (times: number[]) =>
  Math.max(clockStepMs, times.sort((a, b) => a - b)[Math.floor(0.95 * times.length)]);

export default async function bench() {
  const { page, ask, close } = await openGallery();
  const measureP95Ms = async (entry: string, script: string): Promise<number> => {
    await ask('show', entry);
    await page.evaluate(script);
    return p95MsOf(await page.evaluate(script));
  };
  const scrollStepMs = await measureP95Ms('dungeons/tower', scrollTowerScript);
  const pageChangeMs = await measureP95Ms('dungeons/trials', showAdvancementPageScript);
  await close();
  return [
    { name: `a fast scroll step in the tower in ${maxStepMs} ms (p95)`, ratio: maxStepMs / scrollStepMs, goal: 1 },
    {
      name: `a page of the dungeon window shows again in ${maxPageChangeMs} ms (p95)`,
      ratio: maxPageChangeMs / pageChangeMs,
      goal: 1,
    },
  ];
}
