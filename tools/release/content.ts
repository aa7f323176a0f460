import { readdirSync, readFileSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { extname, join, relative, sep } from 'node:path';
import { unzlibSync, zlibSync } from 'fflate';
import { digestOf } from '../../host/digests.ts';
import { buildContent, contentFile, contentVersions } from '../../world/content/content.ts';
import type { Job } from '../../world/content/jobs.ts';
import { layoutBundle } from '../../world/content/layoutList.ts';
import { isPicture, isPng, isSamePng, repackPng } from './png.ts';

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

/** Files such as .DS_Store, which the systems' file managers leave in folders. */
const isSystemFile = (name: string) => name.startsWith('.') || name === 'Thumbs.db';

const filesIn = (folder: string): string[] =>
  readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile() && !isSystemFile(entry.name))
    .map((entry) => relative(folder, join(entry.parentPath, entry.name)).split(sep).join('/'));

/** Reads a text without the mark that some editors put before it. */
const readText = (path: string): string => new TextDecoder().decode(readFileSync(path));

function checkOwnFile(path: string): void {
  if (/\.(png|jpg)$/.test(path) && !isPicture(readFileSync(path)))
    throw new Error('it must be a PNG, JPEG or WebP picture.');
  if (path.endsWith('.json')) JSON.parse(readText(path));
}

/**
 * Returns the paths of the publisher's own files. Throws for a picture of a type that players' browsers may not show, and
 * for a description that can't be read.
 */
export function ownPaths(folder: string): Set<string> {
  const paths = filesIn(folder);
  for (const path of paths)
    try {
      checkOwnFile(join(folder, path));
    } catch (error) {
      throw new Error(`${join(folder, path)} can't be released: ${(error as Error).message}`);
    }
  return new Set(paths);
}

const layoutPath = /^res\/ui\/json\/.*\.json$/;

interface LayoutNode {
  id: string;
  childs: LayoutNode[];
}

const controlsIn = ({ childs }: LayoutNode): string[] =>
  childs.flatMap((node) => [node.id, ...controlsIn(node)]).filter(Boolean);

/**
 * Puts the publisher's layouts into the file from which clients read them all. Throws if one lacks a control of the
 * layout that it replaces: its screen couldn't open.
 */
export function addLayouts(bundle: Uint8Array, own: Readonly<Record<string, string>>): Buffer {
  const layouts: Record<string, LayoutNode> = JSON.parse(Buffer.from(unzlibSync(bundle)).toString());
  for (const [path, text] of Object.entries(own)) {
    const layout: LayoutNode = JSON.parse(text);
    const controls = new Set(controlsIn(layout));
    const missing = (layouts[path] ? controlsIn(layouts[path]) : []).filter((id) => !controls.has(id));
    if (missing.length) throw new Error(`${path} can't be released: it lacks ${missing.join(', ')}.`);
    layouts[path] = layout;
  }
  return Buffer.from(zlibSync(Buffer.from(JSON.stringify(layouts))));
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

  const ownLayouts = Object.fromEntries(
    [...own].filter((path) => layoutPath.test(path)).map((path) => [path, readText(join(ownFolder!, path))]),
  );
  const hasOwnLayouts = Object.keys(ownLayouts).length > 0;

  async function releaseFile(path: string): Promise<[path: string, file: ReleasedFile]> {
    const isOwnBundle = path === layoutBundle && hasOwnLayouts;
    const drawnOrOwnBytes = await readReleasedBytes(path);
    const bytes = isOwnBundle ? addLayouts(drawnOrOwnBytes, ownLayouts) : drawnOrOwnBytes;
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
