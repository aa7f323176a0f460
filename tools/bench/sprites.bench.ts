import { openModule } from '../browser.ts';

export default async function bench() {
  const { page, close } = await openModule('tools/bench/sprites.page.ts');
  const ratio = Number(await page.evaluate('window.ratio'));
  await close();
  return [{ name: '2,000 moving sprites, beside bare PixiJS', ratio, goal: 1 / 1.3 }];
}
