import { readFileSync, writeFileSync } from 'node:fs';
import { clientTables } from '../src/game/data/clientTables.ts';
import { declarations } from './known/declared.ts';
import { extraShapes } from './known/extraShapes.ts';
import { savedIds } from './known/savedIds.ts';

/**
 * Clients, servers and saved worlds elsewhere rely on the order of fields and on ids. The files in `tools/known` hold
 * both, one to a line. `npm run known` adds new lines, but writes nothing while a known one doesn't hold any more.
 */

/** The lines of a file: the first two words, such as `q_title 5`, with the rest of the line. */
type Lines = ReadonlyMap<string, string>;

interface KnownFile {
  name: string;
  /** The lines as the code and the tables declare them now. */
  lines: Lines;
  /** Returns what is wrong with a known line that is gone or has changed; nothing if it may change. */
  faultOf(key: string, known: Lines, lines: Lines): string | undefined;
  /** What to do about faults. */
  advice: string;
}

type DeclaredRecord = Pick<(typeof declarations.records)[number], 'listCount' | 'fields'>;

const fieldsText = (fields: DeclaredRecord['fields']) => fields.map((field) => field.join(':')).join(' ');
/** Returns the fields of a message or record as text. How lists write their length is added if it isn't a `Short`. */
const recordText = ({ listCount, fields }: DeclaredRecord) =>
  (listCount !== 'Short' && fields.some(([, type]) => type.startsWith('list:')) ? `lists=${listCount} ` : '') +
  fieldsText(fields);

const { messages, records, tables } = declarations;
const declaredLines: Lines = new Map([
  ...messages.map((one) => [`${one.direction} ${one.id}`, `${one.name} ${recordText(one)}`.trimEnd()] as const),
  ...records.map((one) => [`record ${one.name}`, recordText(one)] as const),
  // Only the tables that the client reads.
  ...tables
    .filter(({ name }) => clientTables.has(name))
    .map(({ name, key, fields }) => [`table ${name}`, `key=${key} ${fieldsText(fields)}`] as const),
  ...[...extraShapes].map(([name, shape]) => [`q_extra ${name}`, shape] as const),
]);

/** Describes how a declaration has changed, from its first difference on. */
export function declarationFault(key: string, known: Lines, lines: Lines): string {
  const before = known.get(key)!.split(' ');
  const now = lines.get(key)?.split(' ');
  if (!now) return `${key} ${before[0]} is gone.`;
  const longerDeclaration = before.length > now.length ? before : now;
  const first = longerDeclaration.findIndex((_, i) => before[i] !== now[i]);
  const shown = (words: string[]) => [...words.slice(first, first + 3), words.length > first + 3 ? '…' : '(end)'];
  const name = /\d$/.test(key) ? ` ${before[0]}` : '';
  return `${key}${name}\n    was … ${shown(before).join(' ')}\n    is  … ${shown(now).join(' ')}`;
}

/**
 * Returns what is wrong with a changed id, or undefined. It may get a new name, unless the old name now belongs to
 * another id.
 */
export function idFault(key: string, known: Lines, lines: Lines): string | undefined {
  const name = known.get(key);
  if (!lines.get(key)) return `${key} ${name} is gone: players may have it. Keep the row, without its sources.`;
  const list = key.slice(0, key.indexOf(' ') + 1);
  const [movedTo] = [...lines].find(([id, now]) => now === name && id.startsWith(list) && known.get(id) !== name) ?? [];
  return movedTo && `${key} ${name} is ${movedTo} now.`;
}

export const knownFiles: readonly KnownFile[] = [
  {
    name: 'protocol.txt',
    lines: declaredLines,
    faultOf: declarationFault,
    advice: 'Clients and servers elsewhere know it as it was: declare a new message, table or entry instead.',
  },
  {
    name: 'ids.txt',
    lines: new Map(savedIds.map(([list, id, name]) => [`${list} ${id}`, name])),
    faultOf: idFault,
    advice: [
      "Saved worlds refer to these ids, and publishers' own pictures to the numbers of icons.",
      'Put new rows at the end, or give them ids. Give a new picture its own number in world/content/icons.ts.',
    ].join('\n'),
  },
];

const numericCollator = new Intl.Collator('en', { numeric: true });
const maxShownFaults = 10;

/** Returns the file's new text. Throws if a line has changed that others rely on. */
export function renewedText({ name, lines, faultOf, advice }: KnownFile, text: string): string {
  const known: Lines = new Map([...text.matchAll(/^(\S+ \S+) ?(.*)$/gm)].map(([, key, rest]) => [key, rest] as const));
  const faults = [...known].flatMap(([key, rest]) =>
    lines.get(key) === rest ? [] : (faultOf(key, known, lines) ?? []),
  );
  if (faults.length)
    throw new Error(
      [
        ...faults.slice(0, maxShownFaults),
        ...(faults.length > maxShownFaults ? [`and ${faults.length - maxShownFaults} more`] : []),
        advice,
        `If nobody has it yet, delete its line in tools/known/${name} and run npm run known.`,
      ].join('\n'),
    );
  const keys = [...lines.keys()].sort(numericCollator.compare);
  return keys.map((key) => `${`${key} ${lines.get(key)}`.trimEnd()}\n`).join('');
}

const urlOf = ({ name }: KnownFile) => new URL(`./known/${name}`, import.meta.url);
export const readKnownFile = (file: KnownFile): string => readFileSync(urlOf(file), 'utf8');

if (process.argv.includes('--world')) await import('./known/saveArchive.ts');
else if (process.argv[1]?.endsWith('known.ts'))
  for (const file of knownFiles) {
    try {
      const before = readKnownFile(file);
      const text = renewedText(file, before);
      if (text !== before) writeFileSync(urlOf(file), text);
    } catch (fault) {
      console.error((fault as Error).message);
      process.exitCode = 1;
    }
  }
