import { openModule } from '../browser.ts';

declare const ratios: Record<string, number>;

export default async function bench() {
  const { page, close } = await openModule('tools/bench/particles.page.ts');
  const ratiosByCount = await page.evaluate(() => ratios);
  await close();
  return Object.entries(ratiosByCount).map(([count, ratio]) => ({
    name: `${Number(count).toLocaleString('en')} simulated particles, compared with PixiJS's, which only move`,
    ratio,
    goal: 1 / 3,
  }));
}
