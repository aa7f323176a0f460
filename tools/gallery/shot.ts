import { mkdir } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { openModule } from '../browser.ts';
import { content } from './content.ts';

const sizes = {
  '': { width: 1334, height: 750 },
  phone: { width: 812, height: 375 },
  desktop: { width: 1920, height: 1080 },
};

/** Pictures of the gallery's entries: `npm run shot bag`, `npm run shot bag/full button -- --size=phone` (or all). */
const words = process.argv.slice(2);
const wanted = words.filter((word) => !word.startsWith('--'));
const [, size = ''] = words.find((word) => word.startsWith('--size='))?.split('=') ?? [];
const chosen = (Object.keys(sizes) as (keyof typeof sizes)[]).filter((name) => size === 'all' || name === size);

const { page, close } = await openModule('tools/gallery/page.ts', sizes[chosen[0]], [content()]);
try {
  const names: string[] = [];
  for (const word of wanted.length ? wanted : [''])
    names.push(
      ...(word.includes('/') ? [word] : await page.evaluate((file) => (window as any).gallery.names(file), word)),
    );
  if (!names.length) throw new Error(`the gallery has no ${wanted.join(', ')}`);
  for (const at of chosen) {
    await page.setViewportSize(sizes[at]);
    for (const name of names) {
      await page.evaluate((entry) => (window as any).gallery.show(entry), name);
      const path = join('.build/shots', `${name}${at && `-${at}`}.png`);
      await mkdir(dirname(path), { recursive: true });
      await page.screenshot({ path });
      console.log(path);
    }
  }
} catch (error) {
  console.error(String((error as Error).message));
  process.exitCode = 1;
}
await close();
process.exit();
