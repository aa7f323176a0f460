import { openModule } from '../browser.ts';
import type { Compare } from './numbers.page.ts';

declare const compare: Compare;

export default async function bench() {
  const { page, close } = await openModule('tools/bench/numbers.page.ts');
  const ratio = await page.evaluate(() => compare());
  await close();
  return [{ name: '130 damage numbers fly, beside PixiJS’s bitmap texts', ratio, goal: 1 }];
}
