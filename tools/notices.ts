/**
 * The copyright notices that a released program has to contain. From the module paths that a build reports,
 * `packagesIn` finds the packages in it, and `noticesFor` returns the text to put beside it:
 *
 *     const output = await vite.build(…); // each chunk has its `moduleIds`
 *     await writeFile('notices.txt', noticesFor(packagesIn(chunks.flatMap(({ moduleIds }) => moduleIds))));
 *
 * With esbuild, the paths are `Object.keys(metafile.inputs)`. The client's archive also contains Node, whose own
 * LICENSE has to follow.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

/** The font, which comes with every client but isn't in any bundle. */
const font = {
  name: '@fontsource/lxgw-wenkai',
  use: 'The font of all texts, LXGW WenKai. Its files are in res/font, dfpyuanw7.ttf or its parts.',
};

/**
 * Returns the names of the packages that these modules belong to. A nested package's name begins with that of the
 * package around it.
 */
export function packagesIn(modulePaths: readonly string[]): string[] {
  const names = modulePaths.map(
    (path) => /node_modules\/((?:.*\/node_modules\/)?(?:@[^/]+\/)?[^/]+)\//.exec(path.replaceAll('\\', '/'))?.[1],
  );
  return [...new Set(names)].filter((name) => name !== undefined).sort();
}

function noticeOf(name: string): string {
  const folder = join('node_modules', name);
  const { name: title, version, license } = JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8'));
  const file = readdirSync(folder).find((entry) => /^(licen[cs]e|copying)\b/i.test(entry));
  if (!file) throw new Error(`${title} ${version} has no licence text, so it can't be handed out.`);
  const use = name === font.name ? `${font.use}\n\n` : '';
  const licenceText = readFileSync(join(folder, file), 'utf8').replaceAll('\r', '').trim();
  return `${title} ${version} (${license})\n\n${use}${licenceText}\n`;
}

/**
 * Returns the name, version and licence text of each package and of the font. Throws if a package has no licence text.
 */
export function noticesFor(packages: readonly string[]): string {
  const notices = [...new Set([...packages, font.name])].map(noticeOf);
  return ['This program contains works of others, under these licences.\n', ...notices].join(`\n${'='.repeat(80)}\n\n`);
}
