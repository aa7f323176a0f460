import { readdirSync, readFileSync } from 'node:fs';

export interface Comments {
  about?: string;
  /** When the server sends a message without a request, and what players see otherwise. */
  unasked?: string;
  /** When the client sends a request that no tap of the player has caused. */
  automatic?: string;
  /** Comments on the fields, by the fields' names. */
  notes?: Record<string, string>;
  /** Features that can't do without rows of the table, and what players see otherwise. */
  needed?: Record<string, string>;
}

/** Comments in the sources: on messages and records by the names of their classes, on tables by the tables' names. */
export const comments = new Map<string, Comments>();

/** Splits a comment: its last sentences may say when the message is sent, or which features need the table. */
function parseComment(text: string): Comments {
  const [, rest, kind, when] = /^(.*?) ?(?:Sent (unasked|without a tap) (.*))?$/.exec(
    text.replace(/\s+\*?\s*/g, ' ').trim(),
  )!;
  const [about, ...needs] = rest.split(/ ?Needed for /);
  return {
    ...(about && { about }),
    ...(kind && { [kind === 'unasked' ? 'unasked' : 'automatic']: when }),
    ...(needs.length && {
      needed: Object.fromEntries(needs.map((need) => need.replace(/\.$/, '').split(': otherwise '))),
    }),
  };
}

function readComments(source: string): void {
  for (const [, comment, name, declaration] of source.matchAll(
    /(?:\/\*\*((?:(?!\*\/)[\s\S])*)\*\/\n)?export class (\w+) extends ([\s\S]*?)\) \{/g,
  )) {
    const notes: Record<string, string> = {};
    let above: string[] = [];
    for (const line of declaration.split('\n').slice(1)) {
      const [, field, note] = /^ {2,4}(?:(\w+):.*?)?(?:\/[/*]+ (.*?)(?: \*\/)?)?$/.exec(line) ?? [];
      if (note) above.push(note);
      if (!field) continue;
      if (above.length) notes[field] = above.join(' ');
      above = [];
    }
    const table = /^table\(\s*'(\w+)'/.exec(declaration)?.[1];
    comments.set(table ?? name, { ...parseComment(comment ?? ''), ...(Object.keys(notes).length && { notes }) });
  }
}

for (const folder of ['../../src/game/module/', '../../src/game/data/bean/']) {
  const url = new URL(folder, import.meta.url);
  for (const path of readdirSync(url, { recursive: true, encoding: 'utf8' }).sort())
    if (folder.endsWith('bean/') || /(Messages|Records)\.ts$/.test(path))
      readComments(readFileSync(new URL(path.replaceAll('\\', '/'), url), 'utf8'));
}
