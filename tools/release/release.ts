import { execFileSync } from 'node:child_process';
import { existsSync, readFileSync } from 'node:fs';
import { cp, mkdir, rm, writeFile } from 'node:fs/promises';
import { dirname, join, resolve } from 'node:path';
import { deflateSync } from 'node:zlib';
import { settingsFile } from '../../host/host.ts';
import { manifestFile } from '../../host/pageFiles.ts';
import { renameFolder } from '../../host/renameFolder.ts';
import { hostVersion } from '../../src/platform/hostProtocol.ts';
import { outsideContentUrl } from '../../src/platform/webPage.ts';
import { catalogue } from '../../world/content/catalogue.ts';
import { installedPaths, wholeFontPath } from '../../world/content/installedFiles.ts';
import type { Job } from '../../world/content/jobs.ts';
import { signedManifest, versionAt, versionTree } from '../../world/contentServer.ts';
import type { SigningKey } from '../../world/keys.ts';
import { versionedPage, webManifest } from '../../world/webPage.ts';
import { noticesFor } from '../notices.ts';
import { packClient, preparePlatform } from './clients.ts';
import { type ReleasedFiles, releaseContent, serverName } from './content.ts';
import { buildProgram } from './program.ts';
import { type ClientPlatform, nodeVersion } from './runtimes.ts';
import { clientSettings, type PublisherSettings } from './settings.ts';

export interface ReleaseOptions {
  key: SigningKey;
  /** The key that clients trust from this release on, which signs it as well. By default it stays `key`. */
  nextKey?: SigningKey | undefined;
  settings: PublisherSettings;
  /** The folder that is written. It must not exist yet. */
  out: string;
  platforms: readonly ClientPlatform[];
  /** The folder of the last release, so that unchanged files keep their bytes. */
  previous?: string | undefined;
  /** The publisher's folder: its files replace drawn ones of the same path, or are added. */
  replace?: string | undefined;
  /** The content that is drawn; all by default. Other content is missing in the release. */
  jobs?: readonly Job[];
  /** Called with the paths of own files that replace no drawn one. */
  onAdded?(paths: readonly string[]): void;
  /** Called while content is drawn, which takes long the first time. */
  onProgress?(done: number, total: number): void;
}

/** Saved with each release, for the next one and for reading fault reports. */
interface ReleaseRecord {
  version: string;
  commit: string;
  nodeVersion: string;
  files: ReleasedFiles;
}

function currentCommit(): string {
  try {
    return execFileSync('git', ['describe', '--always', '--dirty'], { encoding: 'utf8' }).trim();
  } catch {
    return 'unknown';
  }
}

/** Builds the folder for the publisher's web server and the clients, and returns the version. */
export async function buildRelease(options: ReleaseOptions): Promise<string> {
  const { key, nextKey, platforms, previous, replace, jobs = catalogue } = options;
  // Without a slash at its end.
  const out = resolve(options.out);
  // Clients load the font in parts, unless a publisher's own font comes with them in one file.
  const hasWholeFont = !!replace && existsSync(join(replace, wholeFontPath));
  const settings = { ...clientSettings(options.settings, (nextKey ?? key).published), hasWholeFont };
  const version = versionAt(Date.now());
  const lastRelease: ReleaseRecord | null = previous
    ? JSON.parse(readFileSync(join(previous, 'release.json'), 'utf8'))
    : null;
  if (lastRelease && lastRelease.version >= version)
    throw new Error(`The clock is wrong: the last release is of ${lastRelease.version}.`);
  if (existsSync(out)) throw new Error(`${out} exists already. Choose a new folder.`);
  for (const platform of platforms) await preparePlatform(platform);

  // The folder gets its final name only when it is complete.
  const draftFolder = `${out}.unfinished`;
  await rm(draftFolder, { recursive: true, force: true });
  const [filesFolder, updateFolder, clientFolder] = ['content/files', 'content/update', 'client'].map((name) =>
    join(draftFolder, name),
  );
  for (const folder of [filesFolder, updateFolder, clientFolder]) await mkdir(folder, { recursive: true });

  const program = await buildProgram(join(draftFolder, 'program'));
  const pagePath = join(program.pageFolder, 'index.html');
  const page = readFileSync(pagePath, 'utf8').replace(/(?<=<title>)[^<]*/, settings.title);
  await writeFile(pagePath, page);
  const writeFileWithFolder = async (path: string, bytes: Uint8Array | string) => {
    await mkdir(dirname(path), { recursive: true });
    await writeFile(path, bytes);
  };
  const files = await releaseContent({
    jobs: hasWholeFont ? jobs : jobs.filter((job) => !(wholeFontPath in job.files)),
    previous: lastRelease && { files: lastRelease.files, folder: join(previous!, 'content/files') },
    ownFolder: replace,
    onAdded: options.onAdded,
    onProgress: options.onProgress,
    async save(path, digest, bytes) {
      await writeFileWithFolder(join(filesFolder, serverName(path, digest)), bytes);
      if (installedPaths.includes(path) || path === wholeFontPath)
        await writeFileWithFolder(join(program.pageFolder, path), bytes);
    },
  });

  const notices = noticesFor(program.pagePackages);
  const contentEntries = Object.entries(files).map(([path, { size, digest }]) => [path, `${size} ${digest}`] as const);
  await writeFileWithFolder(
    join(program.pageFolder, 'contentlist.res'),
    deflateSync(JSON.stringify(versionTree(contentEntries))),
  );
  await writeFileWithFolder(join(program.pageFolder, settingsFile), JSON.stringify(settings, null, 2));
  await writeFileWithFolder(join(program.pageFolder, 'notices.txt'), notices);
  await writeFileWithFolder(join(filesFolder, 'notices.txt'), notices);
  await cp(program.pageFolder, join(updateFolder, version), { recursive: true });
  const manifest = await signedManifest(program.pageFolder, nextKey ? [key, nextKey] : [key], {
    version,
    folder: `${version}/`,
    needsHost: hostVersion,
  });
  for (const folder of [updateFolder, join(updateFolder, version), program.pageFolder])
    await writeFileWithFolder(join(folder, manifestFile), manifest);
  await writeFile(join(updateFolder, version, 'app.webmanifest'), webManifest(settings.title));
  const contentUrl = outsideContentUrl(settings) ?? '../../files/';
  const urlOf = (path: string) => contentUrl + serverName(path, files[path].digest);
  await writeFile(join(draftFolder, 'content/index.html'), versionedPage(page, `update/${version}/`, urlOf));

  for (const platform of platforms) await packClient({ ...program, platform, version, settings, folder: clientFolder });
  await renameFolder(program.mapFolder, join(draftFolder, 'maps'));
  await rm(join(draftFolder, 'program'), { recursive: true });
  const record: ReleaseRecord = { version, commit: currentCommit(), nodeVersion, files };
  await writeFileWithFolder(join(draftFolder, 'release.json'), JSON.stringify(record, null, 1));
  await renameFolder(draftFolder, out);
  return version;
}
