import type { Rows, Table } from './rows.ts';

interface TableRows {
  table: Table;
  list: Rows['list'];
}

/** Joins the rows of each table from all files. */
export function groupByTable(content: readonly Rows[]): Map<string, TableRows> {
  const tables = new Map<string, TableRows>();
  for (const { table, list } of content) {
    const existingRows = tables.get(table.packName);
    tables.set(table.packName, { table, list: existingRows ? [...existingRows.list, ...list] : list });
  }
  return tables;
}

const isInt = (value: unknown) => Number.isInteger(value) && Math.abs(value as number) < 2 ** 31;

/** Describes each error in the rows: the table, the key and the column. */
export function findProblems(content: readonly Rows[]): string[] {
  const tables = groupByTable(content);
  const keys = new Map(
    [...tables].map(([name, { table, list }]) => [name, new Set(list.map((row) => String(row[table.key])))]),
  );
  const problems: string[] = [];
  for (const [name, { table, list }] of tables) {
    const seenKeys = new Set<string>();
    for (const row of list) {
      const key = String(row[table.key]);
      const addProblem = (column: string, what: string) => problems.push(`${name} ${key}, ${column}: ${what}`);
      if (seenKeys.has(key)) addProblem(table.key, 'there is another row with this key');
      seenKeys.add(key);
      for (const [column, value] of Object.entries(row)) {
        const codec = table.columns[column];
        if (value == null) continue;
        if (!codec) addProblem(column, 'no such column');
        else if (codec.name === 'Int' && !isInt(value)) addProblem(column, `${value} is no whole number of 32 bits`);
        else if (codec.table && value && !keys.get(codec.table)?.has(String(value)))
          addProblem(column, `${codec.table} has no ${value}`);
        else if (codec.name === 'String')
          for (const [, item] of String(value).matchAll(/"mod":(-?\d+)/g))
            if (!keys.get('q_item')?.has(item)) addProblem(column, `q_item has no ${item}`);
      }
    }
  }
  return problems;
}
