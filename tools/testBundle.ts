import { existsSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { join, relative, resolve, sep } from 'node:path';
import { pathToFileURL } from 'node:url';
import { build, type Plugin } from 'vite';

const root = resolve(import.meta.dirname, '..');
const testFolder = join(root, 'test') + sep;
/** A folder for this run alone, since another run may bundle other sources. */
const bundleFolder = join(root, '.build', 'testBundles', String(process.pid));

/**
 * Returns the path of a module that a file of `test` imports, from the project's root and without the ending. Returns
 * undefined for plain JavaScript, which isn't bundled.
 */
function moduleOf(source: string, importer: string): string | undefined {
  if (source.startsWith('#')) return `src/${source.slice(1)}`;
  const path = source.startsWith('.') && relative(root, resolve(importer, '..', source));
  return path && !/^test|\.mjs$/.test(path) ? path.replaceAll(sep, '/').replace(/\.ts$/, '') : undefined;
}

/** Returns the modules of client and server that the files of `test` import, except those that run in a page. */
function importedModules(): string[] {
  const names = readdirSync(testFolder, { recursive: true, encoding: 'utf8' }).filter((name) =>
    /(?<!\.page)\.ts$/.test(name),
  );
  const found = names.flatMap((name) => {
    const text = readFileSync(join(testFolder, name), 'utf8');
    const imports = text.matchAll(/^import (?!type )(?:[^;']*? from )?'([^']+)';/gm);
    return [...imports].flatMap(([, source]) => moduleOf(source, join(testFolder, name)) ?? []);
  });
  return [...new Set(found)];
}

/**
 * Modules that import all files of a folder at run time, which a bundle can't do: by path, the name of their export and
 * the imported files.
 */
const globModules: Record<string, [name: string, files: string]> = {
  'world/featureExports.ts': ['featureExports', './features/**/*.ts'],
  'world/features/promotions/heldPromotions.ts': ['heldPromotions', './held/*.ts'],
};

const resolvePathsPlugin: Plugin = {
  name: 'resolve-paths',
  enforce: 'pre',
  transform(code, id) {
    const path = relative(root, id).replaceAll(sep, '/');
    if (path in globModules) {
      const [name, files] = globModules[path];
      const all = `import.meta.glob(['${files}', '!**/*.test.ts'], { eager: true })`;
      return { code: `export const ${name} = Object.values(${all}).map((one) => one.default);`, map: null };
    }
    // Modules find files relative to their own path, so that path is written into them. No line breaks are added, so
    // that line numbers stay right.
    if (path.startsWith('node_modules') || !code.includes('import.meta.url')) return null;
    // In modules that do the same for another bundle, the expression is in a string and stays.
    return { code: code.replace(/(?<!')import\.meta\.url/g, JSON.stringify(pathToFileURL(id).href)), map: null };
  },
};

/** Added to the ids of helpers that use the sources and not the bundle. */
const unbundledSuffix = '?unbundled';

const externalPackages = /^pixi\.js/;

async function buildBundle(): Promise<void> {
  process.on('exit', () => rmSync(bundleFolder, { recursive: true, force: true }));
  await build({
    configFile: false,
    logLevel: 'error',
    plugins: [resolvePathsPlugin],
    build: {
      ssr: true,
      outDir: bundleFolder,
      target: 'node20',
      sourcemap: true,
      reportCompressedSize: false,
      rolldownOptions: {
        input: Object.fromEntries(importedModules().map((name) => [name, join(root, `${name}.ts`)])),
        external: externalPackages,
        output: {
          keepNames: true,
          entryFileNames: '[name].js',
          // Loading PixiJS from its single file is three times as fast.
          paths: (id) =>
            externalPackages.test(id) ? pathToFileURL(join(root, 'node_modules/pixi.js/dist/pixi.mjs')).href : id,
          codeSplitting: { groups: [{ name: 'game', test: (id) => /^(src|world)\b/.test(relative(root, id)) }] },
        },
      },
    },
  });
}

/**
 * Bundles client and server into one file for all tests in `test` when a run begins: loading their 2,000 modules one by
 * one would take longer than most of these tests. Stack traces show the sources.
 */
export function testBundle(): Plugin {
  let isWatching = false;
  let bundlePromise: Promise<void> | undefined;
  return {
    name: 'test-bundle',
    enforce: 'pre',
    configureVitest({ vitest, experimental_defineCacheKeyGenerator: defineCacheKey }) {
      isWatching = vitest.config.watch;
      // All tests of a run use the code that it has read at its beginning, also if a source changes meanwhile.
      if (!isWatching) process.env.CODE_READ_MS = String(performance.timeOrigin);
      // These files contain the path of their run's bundle, so they can't be cached.
      defineCacheKey(({ id }) => (id.startsWith(testFolder) ? false : undefined));
    },
    async resolveId(source, importer) {
      if (!importer) return null;
      // Tests beside their modules use the sources. The helpers of `test` that they import must use the same modules,
      // and not the bundle.
      const isHelper = !importer.startsWith(testFolder) || importer.endsWith(unbundledSuffix);
      const path = source.startsWith('.') ? resolve(importer, '..', source) : '';
      if (isHelper && path.startsWith(testFolder)) return `${path.replace(/(?<!\.\w+)$/, '.ts')}${unbundledSuffix}`;
      // While watching, Vitest must see which modules have changed.
      if (isWatching || isHelper) return null;
      const name = moduleOf(source, importer);
      if (!name) return null;
      await (bundlePromise ??= buildBundle());
      const file = join(bundleFolder, `${name}.js`);
      return existsSync(file) ? file : null;
    },
  };
}
