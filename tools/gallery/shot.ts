import { mkdir } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { openGallery } from './open.ts';
import { serveGallery } from './server.ts';

const sizes = {
  '': { width: 1334, height: 750 },
  phone: { width: 844, height: 390 },
  desktop: { width: 1920, height: 1080 },
};

/**
 * Saves screenshots of the gallery's entries: `npm run shot backpack`, `npm run shot backpack/bag button --
 * --size=phone` (or all). With `--open` it only serves the gallery, for a developer's own browser.
 */
const args = process.argv.slice(2);
const nameFilters = args.filter((word) => !word.startsWith('--'));
const [, size = ''] = args.find((word) => word.startsWith('--size='))?.split('=') ?? [];
const chosenSizes = (Object.keys(sizes) as (keyof typeof sizes)[]).filter((name) => size === 'all' || name === size);

if (args.includes('--open')) console.log((await serveGallery(8090)).address);
else {
  const { page, ask, close } = await openGallery(sizes[chosenSizes[0]]);
  for (const word of nameFilters.length ? nameFilters : [''])
    for (const name of word.includes('/') ? [word] : await ask('entryNames', word))
      for (const sizeName of chosenSizes) {
        await page.setViewportSize(sizes[sizeName]);
        const fault = await ask('show', name).catch((error) => error);
        if (fault) {
          console.error(String(fault.message));
          process.exitCode = 1;
          continue;
        }
        const path = join('.build/shots', `${name}${sizeName && `-${sizeName}`}.png`);
        await mkdir(dirname(path), { recursive: true });
        await page.screenshot({ path });
        console.log(path);
      }
  await close();
  process.exit();
}
