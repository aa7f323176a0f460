import { readdirSync, readFileSync } from 'node:fs';
import { tables } from '../src/game/data/bean/index.ts';
import { declared } from '../src/game/net/messagePool.ts';
import { NameOf } from '../src/game/net/protocol.ts';
import { Route, routes } from '../src/game/net/routes.ts';
import { constants } from '../world/tables/global.ts';
import { declarations } from './known/declared.ts';

/** Prints all messages, records and tables as JSON, for developers of servers and content: see docs/protocol.md. */

interface Comments {
  about?: string;
  /** Comments on the fields, by the fields' names. */
  notes?: Record<string, string>;
}

/** Comments in the sources: on messages and records by the names of their classes, on tables by the tables' names. */
const comments = new Map<string, Comments>();

function readComments(source: string): void {
  for (const [, about, name, declaration] of source.matchAll(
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
    comments.set(table ?? name, {
      ...(about && { about: about.replace(/\s+\*?\s*/g, ' ').trim() }),
      ...(Object.keys(notes).length && { notes }),
    });
  }
}

for (const folder of ['../src/game/module/', '../src/game/data/bean/']) {
  const url = new URL(folder, import.meta.url);
  for (const path of readdirSync(url, { recursive: true, encoding: 'utf8' }))
    if (folder.endsWith('bean/') || /(Messages|Records)\.ts$/.test(path))
      readComments(readFileSync(new URL(path.replaceAll('\\', '/'), url), 'utf8'));
}

/** For each table, its columns that hold keys of another table, with that table's name. */
const references = new Map(
  tables.map(({ packName, columns }) => [
    packName,
    Object.fromEntries(Object.entries(columns).flatMap(([name, { table }]) => (table ? [[name, table]] : []))),
  ]),
);

/** For each table, its columns that clients don't read. */
const serverColumns = new Map(
  tables.map(({ packName, columns }) => [
    packName,
    Object.entries(columns).flatMap(([name, { isServerOnly }]) => (isServerOnly ? [name] : [])),
  ]),
);

/** Returns the name of the message that answers a request, if the client waits for it. */
function answerOf(name: string): string | undefined {
  const rule = declared.messages.get(name)!.answerRule;
  return rule && NameOf(rule.answer);
}

const connectionNames = { [Route.None]: 'none', [Route.Main]: 'main', [Route.Cross]: 'battle', [Route.Both]: 'both' };
const routeById = new Map(routes);

/** Returns the connection that a request takes while the player is on the battle server. */
const connectionOf = ({ id, direction }: (typeof declarations.messages)[number]) =>
  direction === 'request' ? connectionNames[routeById.get(id) ?? Route.Main] : undefined;

console.log(
  JSON.stringify({
    messages: declarations.messages.map((one) => ({
      ...one,
      answer: answerOf(one.name),
      connection: connectionOf(one),
      ...comments.get(one.name),
    })),
    records: declarations.records.map((one) => ({ ...one, ...comments.get(one.name) })),
    tables: declarations.tables.map((one) => ({
      ...one,
      references: references.get(one.name),
      serverColumns: serverColumns.get(one.name),
      ...comments.get(one.name),
    })),
    constants: constants.map(([id, meaning, value, text]) => ({ id, meaning, value, text })),
  }),
);
