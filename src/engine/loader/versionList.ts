import { isInside } from '#platform/files';
import { logError } from '#platform/log';

/** A file on the content server: its size, 0 if unknown, and a mark that differs with the content, or an empty text. */
export interface FileVersion {
  size: number;
  contentMark: string;
}

export type Versions = ReadonlyMap<string, FileVersion>;

type VersionTree = { [name: string]: VersionTree | string | number };

/** Reads a tree of folders, whose files are "2048", 2048 or "2048 9f3a". */
export function ReadVersions(tree: VersionTree): Versions {
  const versions = new Map<string, FileVersion>();
  const ReadFolder = (folder: VersionTree, path: string) => {
    for (const [name, value] of Object.entries(folder))
      if (typeof value === 'object' && value) ReadFolder(value, `${path}${name}/`);
      else if (!isInside(path + name)) logError(`the version list names a path outside the folder: ${path}${name}`);
      else {
        const [size, contentMark = ''] = String(value).split(' ');
        versions.set(path + name, { size: Number.parseInt(size, 10) || 0, contentMark });
      }
  };
  ReadFolder(tree, '');
  return versions;
}
