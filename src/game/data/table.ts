import type { BinStream } from '#engine/net/binStream';
import { type Codec, Compile, Short, type Values } from '#engine/net/codec';

/** The columns of a table in their stored order: Int, Str or Id each. */
export type Columns = Readonly<Record<string, Codec<any>>>;

/** A table class: its rows are instances of it, its class-level members hold the whole table. */
export interface TableClass<C extends Columns = Columns> {
  new (): Values<C>;
  readonly packName: string;
  readonly key: string;
  readonly columns: C;
  version: number | undefined;
  SetData(stream: BinStream): void;
  /** The shared list itself: who sorts it changes the order that every later reader sees. */
  GetList<T>(this: new () => T): T[];
  Get<T>(this: new () => T, key: number | string): T | undefined;
}

/** Declares one configuration table: `class Q_vip extends table('q_vip', 'q_vip_level', { ... }) {}`. */
export function table<const C extends Columns>(packName: string, key: keyof C & string, columns: C): TableClass<C> {
  const { initial, reading } = Compile(columns, Short);
  const list: any[] = [];
  const map = new Map<string, any>();
  class Table {
    static readonly packName = packName;
    static readonly key = key;
    static readonly columns = columns;
    static version: number | undefined;
    static readonly list = list;
    static readonly map = map;

    constructor() {
      initial(this);
    }

    _Read(stream: BinStream): void {
      reading(this, stream);
    }

    static SetData(stream: BinStream): void {
      Table.version = stream.ReadInt();
      const count = stream.ReadInt();
      for (let i = 0; i < count; i++) {
        const row = new this();
        row._Read(stream);
        if (stream.bytesAvailable() < 0) throw new Error(`${packName} ends in row ${i + 1} of ${count}`);
        list.push(row);
        map.set(String((row as any)[key]), row);
      }
    }

    static GetList() {
      return list;
    }

    static Get(id: number | string) {
      return map.get(String(id));
    }
  }
  return Table as unknown as TableClass<C>;
}
