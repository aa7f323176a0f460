import { isInside } from '#platform/files';
import { logError } from '#platform/log';

/** A file on the content server: its size, 0 if unknown, and a mark that differs with the content, or an empty text. */
export interface FileVersion {
  size: number;
  mark: string;
}

export type Versions = ReadonlyMap<string, FileVersion>;

type Tree = { [name: string]: Tree | string | number };

/** Reads a tree of folders, whose files are "2048", 2048 or "2048 9f3a". */
export function ReadVersions(tree: Tree): Versions {
  const versions = new Map<string, FileVersion>();
  const Walk = (folder: Tree, path: string) => {
    for (const [name, value] of Object.entries(folder))
      if (typeof value === 'object' && value) Walk(value, `${path}${name}/`);
      else if (!isInside(path + name)) logError(`the version list names a path outside the folder: ${path}${name}`);
      else {
        const [size, mark = ''] = String(value).split(' ');
        versions.set(path + name, { size: Number.parseInt(size, 10) || 0, mark });
      }
  };
  Walk(tree, '');
  return versions;
}
