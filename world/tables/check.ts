import type { Rows, Table } from './rows.ts';

interface Filled {
  table: Table;
  list: Rows['list'];
}

/** Joins the rows of each table from all files. */
export function byTable(content: readonly Rows[]): Map<string, Filled> {
  const tables = new Map<string, Filled>();
  for (const { table, list } of content) {
    const known = tables.get(table.packName);
    tables.set(table.packName, { table, list: known ? [...known.list, ...list] : list });
  }
  return tables;
}

const isInt = (value: unknown) => Number.isInteger(value) && Math.abs(value as number) < 2 ** 31;

/** Describes each error in the rows: the table, the key and the column. */
export function findProblems(content: readonly Rows[]): string[] {
  const tables = byTable(content);
  const keys = new Map(
    [...tables].map(([name, { table, list }]) => [name, new Set(list.map((row) => String(row[table.key])))]),
  );
  const found: string[] = [];
  for (const [name, { table, list }] of tables) {
    const seen = new Set<string>();
    for (const row of list) {
      const key = String(row[table.key]);
      const tell = (column: string, what: string) => found.push(`${name} ${key}, ${column}: ${what}`);
      if (seen.has(key)) tell(table.key, 'there is another row with this key');
      seen.add(key);
      for (const [column, value] of Object.entries(row)) {
        const codec = table.columns[column];
        if (value == null) continue;
        if (!codec) tell(column, 'no such column');
        else if (codec.name === 'Int' && !isInt(value)) tell(column, `${value} is no whole number of 32 bits`);
        else if (codec.table && value && !keys.get(codec.table)?.has(String(value)))
          tell(column, `${codec.table} has no ${value}`);
        else if (codec.name === 'String')
          for (const [, item] of String(value).matchAll(/"mod":(-?\d+)/g))
            if (!keys.get('q_item')?.has(item)) tell(column, `q_item has no ${item}`);
      }
    }
  }
  return found;
}
