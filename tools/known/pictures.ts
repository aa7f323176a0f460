import { dirname } from 'node:path/posix';
import { atlases, atlasFrames } from '../../world/content/atlases.ts';
import { catalogue } from '../../world/content/catalogue.ts';
import { paintings } from '../../world/content/paintings.ts';
import { portraits } from '../../world/content/portraits.ts';
import { comments } from './comments.ts';

const framesByAtlas = { ...atlases, ...portraits, ...paintings, itemicon: atlasFrames.itemicon };
const paths = [
  ...Object.entries(framesByAtlas).flatMap(([atlas, frames]) =>
    Object.keys(frames).map((frame) => `${atlas}/${frame}`),
  ),
  ...catalogue.flatMap(({ files }) => Object.keys(files)),
];

/** The folders that the comments on tables and messages name. Each stands for those in it, too. */
const namedFolders = new Set(JSON.stringify([...comments.values()]).match(/[\w-]+(\/[\w-]+)+|itemicon/g));

const numbersByFolder = new Map<string, Set<number>>();
for (const path of paths) {
  const [, folder, number] = /^(\D+)\/(\d+)[/.]/.exec(path) ?? [];
  if (folder && [folder, dirname(folder)].some((one) => namedFolders.has(one)))
    numbersByFolder.set(folder, (numbersByFolder.get(folder) ?? new Set()).add(Number(number)));
}

/** Returns numbers as a text, such as "1, 3-7, 21". */
function rangesText(numbers: Iterable<number>): string {
  const ranges: [first: number, last: number][] = [];
  for (const number of [...numbers].sort((a, b) => a - b)) {
    const range = ranges.at(-1);
    if (range?.[1] === number - 1) range[1] = number;
    else ranges.push([number, number]);
  }
  return ranges.map(([first, last]) => (first === last ? first : `${first}-${last}`)).join(', ');
}

/** The numbers of the drawn pictures, figures and maps in these folders. */
export const pictures = Object.fromEntries(
  [...numbersByFolder].map(([folder, numbers]) => [folder, rangesText(numbers)]),
);
