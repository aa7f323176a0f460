import { BinStream } from '#engine/net/binStream';
import type { Codec, RowValues } from '#engine/net/codec';
import { Inflate } from '#engine/net/inflate';
import { Long } from '#engine/net/long';
import { Utf8ArrayToStr } from '#engine/net/utf8';
import { Fq } from '#engine/tool/fq';

/** The columns of a table in their stored order: `Int`, `Str` or `Id`. */
export type Columns = Readonly<Record<string, Codec<any>>>;

/** A table class. Its instances are rows; its static members hold the whole table. */
export interface TableClass<C extends Columns = Columns> {
  new (): RowValues<C>;
  readonly packName: string;
  readonly key: string;
  readonly columns: C;
  version: number | undefined;
  SetData(stream: BinStream): void;
  /** Keeps the compressed table. It is parsed when it is first read. */
  SetCompressedBody(body: Uint8Array): void;
  /** All rows. The array is shared, so callers must not sort or change it. */
  GetList<T>(this: new () => T): T[];
  Get<T>(this: new () => T, key: number | string): T | undefined;
}

/**
 * The rows of one table by column: numbers in the smallest array that fits them, texts as bytes that are decoded when
 * read.
 */
interface ColumnBlock {
  numbers: ArrayLike<number>[];
  texts: Uint8Array;
}

interface Row {
  _block: ColumnBlock;
  _index: number;
}

const isText = (codec: Codec<any>) => codec.method === 'String';
const isLong = (codec: Codec<any>) => codec.method === 'Long';

function ToSmallestArray(column: Int32Array): ArrayLike<number> {
  let min = column[0] ?? 0;
  let max = min;
  for (let i = 0; i < column.length; i++) {
    const value = column[i];
    if (value < min) min = value;
    else if (value > max) max = value;
  }
  // Most columns have the same value in every row.
  if (min === max) return [min];
  if (min >= 0 && max < 256) return new Uint8Array(column);
  return min >= -32768 && max < 32768 ? new Int16Array(column) : column.slice();
}

const ReadNumber = ({ numbers }: ColumnBlock, column: number, index: number): number => {
  const values = numbers[column];
  return values.length === 1 ? values[0] : values[index];
};

/** UTF-8 never contains this byte, so it ends every text. */
const textEndByte = 255;

/** For texts the number is the position at which the text begins; 0 for null. */
function ReadText(block: ColumnBlock, column: number, index: number): string | null {
  const start = ReadNumber(block, column, index);
  return start === 0 ? null : Utf8ArrayToStr(block.texts, start, block.texts.indexOf(textEndByte, start));
}

function ReadLong(block: ColumnBlock, column: number, index: number): Long {
  const value = new Long();
  const stream = new BinStream(new Uint8Array(8));
  stream.WriteInt(ReadNumber(block, column, index));
  stream.WriteInt(ReadNumber(block, column + 1, index));
  stream.Rewind();
  value.reading(stream);
  return value;
}

/**
 * True if a cell has the same text as the one above it, which is common. Compares four bytes at a time, and backwards,
 * since similar names differ at their end.
 */
function IsSameText(
  textBytes: DataView,
  previousStart: number,
  bytes: DataView,
  start: number,
  length: number,
): boolean {
  if (textBytes.getUint8(previousStart + length) !== textEndByte) return false;
  let i = length - 4;
  for (; i >= 0; i -= 4) if (textBytes.getInt32(previousStart + i) !== bytes.getInt32(start + i)) return false;
  for (i += 3; i >= 0; i--) if (textBytes.getUint8(previousStart + i) !== bytes.getUint8(start + i)) return false;
  return true;
}

/**
 * Copies four bytes at a time. It may write up to three too many, which the next text overwrites; the target needs room
 * for them.
 */
function CopyText(bytes: DataView, start: number, length: number, target: DataView, targetStart: number): void {
  let i = 0;
  for (; i < length && start + i + 4 <= bytes.byteLength; i += 4)
    target.setInt32(targetStart + i, bytes.getInt32(start + i));
  for (; i < length; i++) target.setUint8(targetStart + i, bytes.getUint8(start + i));
}

/** Reads rows until the count is reached or the data ends. An incomplete last row is left out. */
function ReadBlock(stream: BinStream, codecs: Codec<any>[], count: number): { block: ColumnBlock; rows: number } {
  const bytes = stream.ViewBytes(Math.max(0, stream.bytesAvailable()));
  // Whether each number of a row is the length of a text. A `Long` takes two numbers.
  const texts = codecs.flatMap((codec) => (isLong(codec) ? [false, false] : [isText(codec)]));
  const width = texts.length;
  // Limits a wrong count by the length of the data, so that it can't exhaust the memory.
  const maxRows = Math.min(Math.max(0, count), Math.floor(bytes.length / (width * 4)));
  const cells = new Int32Array(width * maxRows);
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.length);
  const textBytes = new DataView(new ArrayBuffer(bytes.length + 8));
  let end = 1;
  let at = 0;
  let rows = 0;
  const lastNumber = bytes.length - 4;
  for (; rows < maxRows; rows++) {
    for (let i = 0, cell = rows; i < width; i++, cell += maxRows) {
      const value = at <= lastNumber ? view.getInt32(at) : 0;
      at += 4;
      if (!texts[i]) cells[cell] = value;
      else if (value > 0) {
        const stop = at + value;
        if (stop > bytes.length) {
          at = stop;
          break;
        }
        const before = rows > 0 ? cells[cell - 1] : 0;
        if (before && IsSameText(textBytes, before, view, at, value)) {
          cells[cell] = before;
          at = stop;
          continue;
        }
        cells[cell] = end;
        CopyText(view, at, value, textBytes, end);
        at = stop;
        end += value;
        textBytes.setUint8(end++, textEndByte);
      }
    }
    if (at > bytes.length) break;
  }
  const numbers = texts.map((_, i) => ToSmallestArray(cells.subarray(i * maxRows, i * maxRows + rows)));
  return { block: { numbers, texts: new Uint8Array(textBytes.buffer.slice(0, end)) }, rows };
}

/** The number that a key is, or that its text stands for; null if it is neither. */
function ToNumericKey(id: unknown): number | null {
  if (typeof id === 'number') return id;
  const number = Number(id);
  return String(number) === String(id) ? number : null;
}

/** Declares a configuration table: `class Q_vip extends table('q_vip', 'q_vip_level', { ... }) {}`. */
export function table<const C extends Columns>(packName: string, key: keyof C & string, columns: C): TableClass<C> {
  const codecs = Object.values(columns);
  const list: any[] = [];
  let map: Map<unknown, any> | null = null;
  let compressedBody: Uint8Array | null = null;
  // Numeric keys aren't turned into text, since rows are looked up thousands of times a second.
  const KeyOf = isText(columns[key]) || isLong(columns[key]) ? String : ToNumericKey;

  class Table implements Row {
    static readonly packName = packName;
    static readonly key = key;
    static readonly columns = columns;
    static version: number | undefined;
    _block!: ColumnBlock;
    _index!: number;

    static SetData(stream: BinStream): void {
      Table.version = stream.ReadInt();
      const count = stream.ReadInt();
      const { block, rows } = ReadBlock(stream, codecs, count);
      for (let i = 0; i < rows; i++) {
        const row = new this();
        row._block = block;
        row._index = i;
        list.push(row);
      }
      map = null;
      if (rows !== count) Fq.Error(`${packName} ends after ${rows} of ${count} rows`);
    }

    static SetCompressedBody(body: Uint8Array): void {
      compressedBody = body;
    }

    /**
     * Parses the table if it is still compressed. If that fails, the next reader tries again and gets the same error.
     */
    private static _ParseCompressedBody(): void {
      if (!compressedBody) return;
      const stream = new BinStream(Inflate(compressedBody));
      compressedBody = null;
      this.SetData(stream);
    }

    static GetList() {
      if (compressedBody) this._ParseCompressedBody();
      return list;
    }

    static Get(id: number | string) {
      if (compressedBody) this._ParseCompressedBody();
      map ??= new Map(list.map((row) => [KeyOf(row[key]), row]));
      return map.get(KeyOf(id));
    }
  }

  let at = 0;
  for (const [name, codec] of Object.entries(columns)) {
    const column = at;
    at += isLong(codec) ? 2 : 1;
    const get = isText(codec)
      ? function (this: Row) {
          return ReadText(this._block, column, this._index);
        }
      : isLong(codec)
        ? function (this: Row) {
            return ReadLong(this._block, column, this._index);
          }
        : function (this: Row) {
            return ReadNumber(this._block, column, this._index);
          };
    Object.defineProperty(Table.prototype, name, { get, enumerable: true });
  }
  return Table as unknown as TableClass<C>;
}

/** Writes a table as `SetData` reads it. Missing values become 0 or null. */
export function WriteTable(columns: Columns, rows: readonly Record<string, any>[], version = 1): Uint8Array {
  const stream = new BinStream();
  stream.WriteInt(version);
  stream.WriteInt(rows.length);
  for (const row of rows)
    for (const [name, codec] of Object.entries(columns)) {
      const value = row[name];
      if (isText(codec)) stream.WriteString(value == null ? null : String(value));
      else if (isLong(codec)) stream.WriteLong(value instanceof Long ? value : new Long(value ?? 0));
      else stream.WriteInt(value ?? 0);
    }
  return stream.Bytes();
}

/** Returns the names and the compressed bodies of the tables in a pack. Throws if the pack ends early. */
export function ReadPack(pack: Uint8Array): [name: string | null, body: Uint8Array][] {
  const tables: ReturnType<typeof ReadPack> = [];
  const stream = new BinStream(Inflate(pack));
  stream.endian = BinStream.LITTLE_ENDIAN;
  while (stream.bytesAvailable() > 0) {
    const name = stream.ReadString();
    const length = stream.ReadInt();
    if (length < 0 || length > stream.bytesAvailable())
      throw new Error(`${name ?? 'A table'} runs past the end of the pack`);
    tables.push([name, stream.ViewBytes(length)]);
  }
  return tables;
}
