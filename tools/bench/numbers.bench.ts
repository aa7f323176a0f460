import { openModule } from '../browser.ts';

declare const ratio: number;

export default async function bench() {
  const { page, close } = await openModule('tools/bench/numbers.page.ts');
  const found = await page.evaluate(() => ratio);
  await close();
  return [{ name: '130 damage numbers fly, beside PixiJS’s bitmap texts', ratio: found, goal: 1 }];
}
