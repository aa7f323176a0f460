import { createHash } from 'node:crypto';

export const digestOf = (content: Uint8Array): string => createHash('sha256').update(content).digest('hex');

/** What each file of a folder was when it came, by its path; told as a log, in which the last line about a file counts. */
export class Digests {
  private readonly all = new Map<string, string>();

  constructor(log = '') {
    for (const line of log.split('\n')) {
      // Half a line was left by a start that ended while it wrote.
      const [, digest, path] = /^([0-9a-f]{64}|-) (.+)$/.exec(line) ?? [];
      if (path) this.set(path, digest === '-' ? null : digest);
    }
  }

  get(path: string): string | undefined {
    return this.all.get(path);
  }

  /** As all that change something, it gives the lines for the log. */
  set(path: string, digest: string | null): string {
    if (digest) this.all.set(path, digest);
    else this.all.delete(path);
    return `${digest ?? '-'} ${path}\n`;
  }

  /** A file is gone, or a folder with all that it held. */
  forget(path: string): string {
    const gone = [...this.all.keys()].filter((one) => one === path || one.startsWith(`${path}/`));
    return gone.map((one) => this.set(one, null)).join('');
  }

  /** The files of one folder lie in another now. */
  move(from: string, into: string): string {
    const moved = [...this.all].filter(([path]) => path.startsWith(`${from}/`));
    return moved
      .map(([path, digest]) => this.set(path, null) + this.set(into + path.slice(from.length), digest))
      .join('');
  }

  /** The shortest log that says the same. */
  toString(): string {
    return [...this.all].map(([path, digest]) => `${digest} ${path}\n`).join('');
  }
}
