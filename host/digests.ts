import { createHash } from 'node:crypto';

export const digestOf = (content: Uint8Array): string => createHash('sha256').update(content).digest('hex');

/** The digest that each file of a folder had when it was written. Saved as a log: the last line for a file is valid. */
export class Digests {
  private readonly digestByPath = new Map<string, string>();

  constructor(log = '') {
    for (const line of log.split('\n')) {
      // The last line is incomplete if the process ended while it wrote it.
      const [, digest, path] = /^([0-9a-f]{64}|-) (.+)$/.exec(line) ?? [];
      if (path) this.set(path, digest === '-' ? null : digest);
    }
  }

  get(path: string): string | undefined {
    return this.digestByPath.get(path);
  }

  /** Returns the lines to append to the log, like all methods that change something. */
  set(path: string, digest: string | null): string {
    if (digest) this.digestByPath.set(path, digest);
    else this.digestByPath.delete(path);
    return `${digest ?? '-'} ${path}\n`;
  }

  /** Removes a file, or all files of a folder. */
  remove(path: string): string {
    const removedPaths = [...this.digestByPath.keys()].filter((one) => one === path || one.startsWith(`${path}/`));
    return removedPaths.map((one) => this.set(one, null)).join('');
  }

  /** Called when the files of one folder have been moved to another. */
  move(from: string, into: string): string {
    const moved = [...this.digestByPath].filter(([path]) => path.startsWith(`${from}/`));
    return moved
      .map(([path, digest]) => this.set(path, null) + this.set(into + path.slice(from.length), digest))
      .join('');
  }

  /** The shortest log with the same digests. */
  toString(): string {
    return [...this.digestByPath].map(([path, digest]) => `${digest} ${path}\n`).join('');
  }
}
