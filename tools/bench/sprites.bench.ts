import { openModule } from '../browser.ts';

declare const ratios: { sprites: number; labels: number; chat: number };

export default async function bench() {
  const { page, close } = await openModule('tools/bench/sprites.page.ts');
  const { sprites, labels, chat } = await page.evaluate(() => ratios);
  await close();
  return [
    { name: '2,000 moving sprites, compared with PixiJS', ratio: sprites, goal: 1 / 1.3 },
    { name: '300 labels that change every frame, compared with PixiJS', ratio: labels, goal: 1 },
    { name: 'a chat of 80 coloured lines scrolls, compared with PixiJS', ratio: chat, goal: 1 },
  ];
}
