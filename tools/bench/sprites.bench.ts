import { openModule } from '../browser.ts';

declare const ratios: { sprites: number; labels: number };

export default async function bench() {
  const { page, close } = await openModule('tools/bench/sprites.page.ts');
  const { sprites, labels } = await page.evaluate(() => ratios);
  await close();
  return [
    { name: '2,000 moving sprites, beside bare PixiJS', ratio: sprites, goal: 1 / 1.3 },
    { name: '50 labels that change every frame, beside PixiJS', ratio: labels, goal: 1 },
  ];
}
