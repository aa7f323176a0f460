import { readFile } from 'node:fs/promises';
import { extname, join } from 'node:path';
import { digestOf } from '../../host/digests.ts';
import { buildContent, contentFile, contentVersions } from '../../world/content/content.ts';
import type { Job } from '../../world/content/jobs.ts';
import { layoutBundle } from '../../world/content/layoutList.ts';
import { addLayouts, ownLayouts, ownPaths } from '../../world/content/ownFiles.ts';
import { isPng, isSamePng, repackPng } from './png.ts';

/** A content file of a release. */
export interface ReleasedFile {
  size: number;
  /** SHA-256, by which the content server names the file. */
  digest: string;
  /** Identifies the version of the sources that the file is drawn from; empty for a file of the publisher's own. */
  mark: string;
}

export type ReleasedFiles = Record<string, ReleasedFile>;

export const serverName = (path: string, digest: string): string => digest + extname(path);

export interface ContentOptions {
  jobs: readonly Job[];
  /** The files of the last release, and the folder that holds them under their server names. */
  previous: { files: ReleasedFiles; folder: string } | null;
  /** The publisher's folder: its files replace drawn ones of the same path, or are added. */
  ownFolder: string | undefined;
  save(path: string, digest: string, bytes: Buffer): Promise<void>;
  /** Called with the paths of own files that replace no drawn one. A misspelt path is among them. */
  onAdded: ((paths: readonly string[]) => void) | undefined;
  /** Called while content is drawn, which takes long the first time. */
  onProgress: ((done: number, total: number) => void) | undefined;
}

/** Number of files that are packed at once. */
const batchSize = 16;

/**
 * Collects all content. Files whose sources haven't changed since the last release are taken from there. So are PNG
 * files that were drawn anew and look the same: another version of Node would change the bytes of all.
 */
export async function releaseContent(options: ContentOptions): Promise<ReleasedFiles> {
  const { jobs, previous, ownFolder, save, onAdded, onProgress } = options;
  const drawnPaths = new Set(jobs.flatMap(({ files }) => Object.keys(files)));
  const own = ownFolder ? ownPaths(ownFolder) : new Set<string>();
  const addedPaths = [...own].filter((path) => !drawnPaths.has(path));
  if (addedPaths.length) onAdded?.(addedPaths);
  // Sorted, so that the list of unchanged content has the same bytes in every release.
  const paths = [...drawnPaths, ...addedPaths].sort();

  const versions = contentVersions();
  const isUnchanged = (path: string) => previous?.files[path]?.mark === versions[path].mark;
  const isDrawn = (path: string) => !own.has(path) && !isUnchanged(path);
  const changedJobs = jobs.filter(({ files }) => Object.keys(files).some(isDrawn));
  const faults = await buildContent(changedJobs, (done) => onProgress?.(done, changedJobs.length));
  if (faults.length) throw new AggregateError(faults, faults.map(({ message }) => message).join('\n'));

  /** Returns null for a file that the last release didn't draw. */
  const readPrevious = (path: string) => {
    const file = previous?.files[path];
    return file?.mark ? readFile(join(previous!.folder, serverName(path, file.digest))) : null;
  };
  async function readReleasedBytes(path: string): Promise<Buffer> {
    if (own.has(path)) return readFile(join(ownFolder!, path));
    const previousBytes = await readPrevious(path);
    if (previousBytes && isUnchanged(path)) return previousBytes;
    const drawnBytes = Buffer.from((await contentFile(path))!);
    // Most pictures are WebP files, whatever their names say, and packed well already.
    if (!isPng(drawnBytes)) return drawnBytes;
    return previousBytes && isSamePng(previousBytes, drawnBytes) ? previousBytes : repackPng(drawnBytes);
  }

  const layouts = ownFolder ? ownLayouts(ownFolder, own) : {};
  const hasOwnLayouts = Object.keys(layouts).length > 0;

  async function releaseFile(path: string): Promise<[path: string, file: ReleasedFile]> {
    const isOwnBundle = path === layoutBundle && hasOwnLayouts;
    const drawnOrOwnBytes = await readReleasedBytes(path);
    const bytes = isOwnBundle ? addLayouts(drawnOrOwnBytes, layouts) : drawnOrOwnBytes;
    const digest = digestOf(bytes);
    await save(path, digest, bytes);
    return [path, { size: bytes.length, digest, mark: own.has(path) || isOwnBundle ? '' : versions[path].mark }];
  }
  const releasedFiles: ReleasedFiles = {};
  for (let offset = 0; offset < paths.length; offset += batchSize)
    Object.assign(
      releasedFiles,
      Object.fromEntries(await Promise.all(paths.slice(offset, offset + batchSize).map(releaseFile))),
    );
  return releasedFiles;
}
