import { mkdir } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { parseArgs } from 'node:util';
import { compareWith } from './compare.ts';
import { openGallery } from './open.ts';
import { serveGallery } from './server.ts';

const sizes = {
  '': { width: 1334, height: 750 },
  phone: { width: 844, height: 390 },
  desktop: { width: 1920, height: 1080 },
};

/**
 * Saves screenshots of the gallery's entries: `npm run shot backpack`, `npm run shot backpack/bag button --
 * --size=phone` (or all). With `--compare COMMIT` it saves those that look different at that commit, beside what they
 * look like now. With `--open` it only serves the gallery, for a developer's own browser.
 */
const { values: options, positionals: nameFilters } = parseArgs({
  allowPositionals: true,
  options: { size: { type: 'string', default: '' }, compare: { type: 'string' }, open: { type: 'boolean' } },
});
const chosenSizes = (Object.keys(sizes) as (keyof typeof sizes)[]).filter(
  (name) => options.size === 'all' || name === options.size,
);
if (!chosenSizes.length) {
  console.error(`There is no size "${options.size}", only phone, desktop and all.`);
  process.exit(1);
}

if (options.open) console.log((await serveGallery(8090)).address);
else if (options.compare) {
  await compareWith(options.compare, nameFilters, sizes[chosenSizes[0]]);
  process.exit();
} else {
  const { page, ask, close } = await openGallery(sizes[chosenSizes[0]]);
  for (const word of nameFilters.length ? nameFilters : ['']) {
    const names = word.includes('/') ? [word] : await ask('entryNames', word);
    if (!names.length) {
      console.error(`the gallery has no ${word}`);
      process.exitCode = 1;
    }
    for (const name of names)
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
  }
  await close();
  process.exit();
}
