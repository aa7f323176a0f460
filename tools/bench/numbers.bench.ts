import { openModule } from '../browser.ts';
import type { MeasureSpeedRatio } from './numbers.page.ts';

declare const measureSpeedRatio: MeasureSpeedRatio;

export default async function bench() {
  const { page, close } = await openModule('tools/bench/numbers.page.ts');
  const ratio = await page.evaluate(() => measureSpeedRatio());
  await close();
  return [{ name: '130 animated damage numbers, compared with PixiJS’s bitmap texts', ratio, goal: 1 }];
}
