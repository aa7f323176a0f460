import { mkdir, readdir, rename } from 'node:fs/promises';
import { join } from 'node:path';
import { build as buildHost } from 'esbuild';
import { build as buildPage } from 'vite';
import { packagesIn } from '../notices.ts';

/** The built client, before it has settings and content. */
export interface BuiltProgram {
  pageFolder: string;
  /** The path of the host's only file. */
  hostFile: string;
  /** The folder with the page's source maps, by which its fault reports can be read. */
  mapFolder: string;
  /** Names of the packages that the page and the host contain. */
  pagePackages: string[];
  hostPackages: string[];
}

/** Builds page and host into a new folder. */
export async function buildProgram(folder: string): Promise<BuiltProgram> {
  const [pageFolder, hostFile, mapFolder] = ['page', 'host.cjs', 'maps'].map((name) => join(folder, name));
  const page = await buildPage({
    logLevel: 'warn',
    build: { outDir: pageFolder, emptyOutDir: true, sourcemap: 'hidden' },
  });
  if (!('output' in page)) throw new Error('the page was built in an unknown form');
  await mkdir(mapFolder);
  for (const name of await readdir(pageFolder))
    if (name.endsWith('.map')) await rename(join(pageFolder, name), join(mapFolder, name));
  const host = await buildHost({
    entryPoints: ['host/player.ts'],
    outfile: hostFile,
    bundle: true,
    platform: 'node',
    target: 'node24',
    format: 'cjs',
    metafile: true,
    logLevel: 'warning',
  });
  return {
    pageFolder,
    hostFile,
    mapFolder,
    pagePackages: packagesIn(page.output.flatMap((output) => (output.type === 'chunk' ? output.moduleIds : []))),
    hostPackages: packagesIn(Object.keys(host.metafile.inputs)),
  };
}
