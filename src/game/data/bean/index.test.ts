/*
 * Writes one made-up row per table, reads it back through the same table class, then checks table
 * names and the links between tables.
 */
import { expect, test } from 'vitest';
import { BinStream } from '#engine/net/binStream';
import { clientTables } from '../clientTables';
import { WriteTable } from '../table';
import { tables } from './index';

const keys = new Map(tables.map((table) => [table.packName, table.columns[table.key]]));

/** Another value in every column, so that no two of them can stand in for each other. */
const sample = { Int: (i: number) => -i - 1, String: (i: number) => `${i}_侠`, Long: (i: number) => 2 ** 40 + i };

test.each(tables.map((table) => [table.name, table] as const))('%s reads a row as it was written', (name, table) => {
  expect(name.toLowerCase()).toBe(table.packName);
  const columns = Object.entries(table.columns);
  // The codec's name picks the sample, so a codec of another name throws here; an Int in column 0
  // gets -1, a String in column 2 "2_侠".
  const row = Object.fromEntries(columns.map(([column, { name }], i) => [column, sample[name as 'Int'](i)]));
  table.SetData(new BinStream(WriteTable(table.columns, [row])));

  const read = table.Get<any>(row[table.key])!;
  expect(table.GetList()).toEqual([read]);
  // A Long is read as an object; 2 ** 40 + i needs more than 32 bits yet stays exact as a number.
  const values = columns.map(([column, { name }]) => [
    column,
    name === 'Long' ? read[column].ToNumber() : read[column],
  ]);
  expect(Object.fromEntries(values)).toEqual(row);
});

test('every table has a name of its own, and every link leads to a table with numbers as keys', () => {
  // Tables sharing a packName would collapse into one map entry.
  expect(keys.size).toBe(tables.length);
  const links = tables.flatMap((table) => Object.values(table.columns).flatMap(({ table }) => table ?? []));
  expect([...clientTables].filter((name) => !keys.has(name))).toEqual([]);
  // A link to an absent table yields undefined and is listed too.
  expect(links.filter((name) => keys.get(name)?.name !== 'Int')).toEqual([]);
});
