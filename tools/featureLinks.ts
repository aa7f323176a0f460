import { readdirSync, readFileSync, writeFileSync } from 'node:fs';

/**
 * Features use each other's managers through `Mgr`, so their imports don't show it. `featureLinks.txt` lists for each
 * feature the others whose managers it uses. The list may only shrink. `npm run links` writes it anew.
 */

const listUrl = new URL('./featureLinks.txt', import.meta.url);
const featuresUrl = new URL('../src/game/module/', import.meta.url);

/** Feature, other feature, and the first module that uses the other's manager. */
type Link = readonly [from: string, to: string, path: string];

const comment = /\/\*[\s\S]*?\*\/|\/\/.*/g;
/** `Mgr.task`, or `{ task, tips } = Mgr`. */
const managerUse = /\bMgr\s*\.(\w+)|\{([^{}]*)\} = Mgr\b(?!\.)/g;
const featureOf = (path: string) => path.split('/')[0];

/** Returns the links of the modules, given by their paths below the folder of all features. */
export function linksOf(modules: ReadonlyMap<string, string>): Link[] {
  const featureByManager = new Map<string, string>([['resequip', 'resourceequip']]);
  for (const path of modules.keys()) {
    const manager = /(\w+Mgr)\.ts$/.exec(path)?.[1].replace(/ModMgr$/, '');
    if (manager) featureByManager.set(manager, featureOf(path));
  }
  const links = new Map<string, Link>();
  for (const [path, text] of modules)
    for (const [, name, names = name] of text.replace(comment, '').matchAll(managerUse))
      for (const manager of names.match(/\w+/g) ?? []) {
        const [from, to] = [featureOf(path), featureByManager.get(manager)];
        if (to && to !== from && !links.has(`${from} ${to}`)) links.set(`${from} ${to}`, [from, to, path]);
      }
  return [...links.values()];
}

function readLinks(): Link[] {
  const paths = readdirSync(featuresUrl, { recursive: true, encoding: 'utf8' })
    .map((path) => path.replaceAll('\\', '/'))
    .filter((path) => path.endsWith('.ts') && !path.endsWith('.test.ts'));
  return linksOf(new Map(paths.map((path) => [path, readFileSync(new URL(path, featuresUrl), 'utf8')])));
}

/** Returns what is wrong with the links, a line each: those that aren't listed, and those that are gone. */
export function linkFaults(links = readLinks(), list = readFileSync(listUrl, 'utf8')): string[] {
  const gone = new Set(
    list.split('\n').flatMap((line) => {
      const [from, ...others] = line.split(/:? /);
      return others.map((to) => `${from} ${to}`);
    }),
  );
  const added = links.filter(([from, to]) => !gone.delete(`${from} ${to}`));
  return [
    ...added.map(([from, to, path]) => `src/game/module/${path}: "${from}" must do without managers of "${to}"`),
    ...[...gone].map((link) => `tools/featureLinks.txt: nothing needs "${link}" any more: run npm run links`),
  ];
}

if (process.argv[1]?.endsWith('featureLinks.ts')) {
  const others = new Map<string, string[]>();
  for (const [from, to] of readLinks()) others.set(from, [...(others.get(from) ?? []), to]);
  writeFileSync(
    listUrl,
    [...others]
      .map(([from, to]) => `${from}: ${to.sort().join(' ')}\n`)
      .sort()
      .join(''),
  );
}
