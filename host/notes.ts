import { createHash } from 'node:crypto';

export const digestOf = (content: Uint8Array): string => createHash('sha256').update(content).digest('hex');

/** Where a file came from, and what it had to be. */
export interface Source {
  url: string;
  digest?: string;
}

/** What a kept file is, by which a damaged one is told. */
export interface Note {
  digest: string;
  /** The page's own files have none. */
  source?: Source;
}

type Line = [path: string, note: Note | null];

/** The notes of a folder's files: a log, in which the last line about a file counts. */
export class Notes {
  private readonly all = new Map<string, Note>();

  constructor(log: string | null) {
    for (const line of log?.split('\n') ?? []) this.read(line);
  }

  private read(line: string): void {
    try {
      const [path, note] = JSON.parse(line) as Line;
      this.set(path, note);
    } catch {
      // A start that ended while it wrote has left half a line: its file counts as unknown.
    }
  }

  get(path: string): Note | undefined {
    return this.all.get(path);
  }

  /** Gives the line for the log. */
  set(path: string, note: Note | null): string {
    if (note) this.all.set(path, note);
    else this.all.delete(path);
    return `${JSON.stringify([path, note])}\n`;
  }

  /** A file is gone, or a folder with all that it held. */
  forget(path: string): string {
    const gone = [...this.all.keys()].filter((one) => one === path || one.startsWith(`${path}/`));
    return gone.map((one) => this.set(one, null)).join('');
  }

  /** The files of one folder lie in another now. */
  move(from: string, into: string): string {
    const moved = [...this.all].filter(([path]) => path.startsWith(`${from}/`));
    return moved.map(([path, note]) => this.set(path, null) + this.set(into + path.slice(from.length), note)).join('');
  }

  /** The shortest log that says the same. */
  toString(): string {
    return [...this.all].map(([path, note]) => this.set(path, note)).join('');
  }
}
