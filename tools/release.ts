import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { SigningKey } from '../world/keys.ts';
import type { ReleasedFiles } from './release/content.ts';
import { buildRelease } from './release/release.ts';
import { type ClientPlatform, clientPlatforms } from './release/runtimes.ts';

/** Makes a release for a publisher; docs/publishing.md describes it. */

const usage = `npm run release -- --new-key FILE
npm run release -- --key FILE --settings FILE [--out FOLDER] [--previous FOLDER] [--replace FOLDER]
                   [--platforms LIST] [--next-key FILE]
docs/publishing.md says more.`;

async function run(): Promise<void> {
  const { values } = parseArgs({
    options: {
      'new-key': { type: 'string' },
      key: { type: 'string' },
      'next-key': { type: 'string' },
      settings: { type: 'string' },
      out: { type: 'string', default: 'release' },
      previous: { type: 'string' },
      replace: { type: 'string' },
      platforms: { type: 'string', default: clientPlatforms.join() },
    },
  });
  const { key, settings, 'new-key': newKey, 'next-key': nextKey, out, previous, replace } = values;
  if (newKey) {
    SigningKey.create(newKey);
    console.log(`${newKey} is the key that signs all updates. Keep it secret, and never lose it.`);
    return;
  }
  if (!key || !settings) throw new Error(usage);
  const platforms = values.platforms.split(',') as ClientPlatform[];
  const unknown = platforms.filter((platform) => !clientPlatforms.includes(platform));
  if (unknown.length) throw new Error(`There is no client for ${unknown.join()}, only for ${clientPlatforms.join()}.`);
  const start = Date.now();
  const version = await buildRelease({
    key: SigningKey.read(key),
    nextKey: nextKey ? SigningKey.read(nextKey) : undefined,
    settings: JSON.parse(readFileSync(settings, 'utf8')),
    ...{ out, previous, replace, platforms },
    onAdded: (paths) => console.log(`Added to the drawn content:\n  ${paths.join('\n  ')}`),
    onProgress(done, total) {
      if (process.stdout.isTTY) process.stdout.write(`\r${done} of ${total} drawn${done === total ? '\n' : ''}`);
    },
  });
  const { files }: { files: ReleasedFiles } = JSON.parse(readFileSync(join(out, 'release.json'), 'utf8'));
  const sizes = new Map(Object.values(files).map(({ digest, size }) => [digest, size]));
  const contentBytes = [...sizes.values()].reduce((sum, size) => sum + size, 0);
  console.log(`Version ${version} is in ${out} after ${Math.round((Date.now() - start) / 1000)} s.`);
  console.log(`All content has ${(contentBytes / 1e6).toFixed(1)} MB in ${sizes.size} files.`);
}

run().then(
  () => process.exit(),
  (error) => {
    console.error((error as Error).message);
    process.exit(1);
  },
);
