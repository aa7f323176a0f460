import { deflateSync } from 'node:zlib';
import { BinStream } from '../../src/engine/net/binStream.ts';
import { Q_extra } from '../../src/game/data/bean/global.ts';
import { tables as declared } from '../../src/game/data/bean/index.ts';
import { clientTables } from '../../src/game/data/clientTables.ts';
import { WriteTable } from '../../src/game/data/table.ts';
import type { Files } from '../content/files.ts';
import { content } from './all.ts';
import { findProblems, groupByTable } from './check.ts';

const tableProblems = findProblems(content);
if (tableProblems.length) throw new Error(`the tables don't hold together\n${tableProblems.join('\n')}`);
for (const { table } of content)
  if (!declared.some(({ packName }) => packName === table.packName))
    throw new Error(`${table.packName} would be empty: add the file with its columns to src/game/data/bean/index.ts`);

const namesTable = 'q_role_random_name';
const packedTables = new Map(
  [...groupByTable(content)].map(([name, { table, list }]) => [name, deflateSync(WriteTable(table.columns, list))]),
);

/** The file with all tables that clients read; without `hasExtras`, it lacks `q_extra`. */
export function tablePack(hasExtras = true): Uint8Array {
  const stream = new BinStream();
  stream.endian = BinStream.LITTLE_ENDIAN;
  for (const [name, body] of packedTables) {
    if (!clientTables.has(name) || name === namesTable || (name === Q_extra.packName && !hasExtras)) continue;
    stream.WriteString(name);
    stream.WriteInt(body.length);
    stream.WriteBytes(body);
  }
  return deflateSync(stream.Bytes());
}

/** The file with parts of random names. */
export const randomNames = (): Uint8Array => packedTables.get(namesTable)!;

export const tableFiles = async (hasExtras: boolean): Promise<Files> => ({
  'res/data/configGmData.res': tablePack(hasExtras),
  'res/data/q_role_random_name.res': randomNames(),
});

let isOpen = false;

/**
 * Fills the table classes, so that servers can use them as the client does: `Q_item.Get(id)`. Includes servers' tables.
 */
export function openTables(): void {
  // A second call would add all rows again.
  if (isOpen) return;
  isOpen = true;
  for (const table of declared) {
    const body = packedTables.get(table.packName);
    if (body) table.SetCompressedBody(body);
  }
}
