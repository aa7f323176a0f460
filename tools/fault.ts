import { existsSync, readFileSync } from 'node:fs';
import { SourceMap } from 'node:module';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';

/** Prints a fault report, or a player's log, with the lines of the source: `npm run fault -- release-2 < report.txt`. */

/** Returns the report with the source's files and lines in place of the packed ones. */
export function locateFaults(report: string, releaseFolder: string): string {
  const maps = new Map<string, SourceMap | null>();
  const readMap = (name: string) => {
    const file = join(releaseFolder, 'maps', `${name}.map`);
    return existsSync(file) ? new SourceMap(JSON.parse(readFileSync(file, 'utf8'))) : null;
  };
  return report.replace(/(?:https?:\/\/[^\s()]+\/)?([\w-]+\.js):(\d+):(\d+)/g, (place, name, line, column) => {
    if (!maps.has(name)) maps.set(name, readMap(name));
    const origin = maps.get(name)?.findOrigin(Number(line), Number(column));
    if (!origin || !('fileName' in origin)) return place;
    // The path begins with that from the release to the checkout.
    return `${origin.fileName.replace(/^.*?(?=\b(src|node_modules)\/)/, '')}:${origin.lineNumber}`;
  });
}

/** Returns the versions of the page in a report that aren't that of the release, whose lines would be wrong. */
export function otherVersions(report: string, releaseFolder: string): string[] {
  const { version } = JSON.parse(readFileSync(join(releaseFolder, 'release.json'), 'utf8'));
  const versions = new Set([...report.matchAll(/Client (\S+), engine \S+$/gm)].map(([, reported]) => reported));
  return [...versions].filter((reported) => reported !== version);
}

if (process.argv[1]?.endsWith('fault.ts')) {
  const releaseFolder = process.argv[2];
  if (!releaseFolder) {
    console.error('npm run fault -- RELEASE-FOLDER < REPORT');
    process.exit(1);
  }
  const report = await text(process.stdin);
  console.log(locateFaults(report, releaseFolder));
  for (const version of otherVersions(report, releaseFolder))
    console.error(`${releaseFolder} isn't the release ${version}: lines of its faults are wrong.`);
}
