import { Long } from './long';
import { Utf8ArrayToStr, WriteUtf8 } from './utf8';

export type Endian = 'bigEndian' | 'littleEndian';

/** A record or message that writes and reads itself. */
export interface Bean {
  reading(stream: BinStream): void;
  writing(stream: BinStream): void;
}

const emptyBytes = new Uint8Array(0);

/**
 * Reads and writes binary data, above all messages. Reading and writing move the same position. Past the end, numbers
 * are read as zeros and lists of bytes are too short. `bytesAvailable` is negative then, which the caller has to check.
 */
export class BinStream {
  static readonly BIG_ENDIAN = 'bigEndian';
  static readonly LITTLE_ENDIAN = 'littleEndian';

  endian: Endian = BinStream.BIG_ENDIAN;
  /** The data. It may be longer than `_length`, so that it needn't grow with each write. */
  private _baseData: Uint8Array = emptyBytes;
  private _length = 0;
  /** Index of the next byte that is read or written. */
  private _position = 0;
  /**
   * The bytes that the position has passed since the last rewind without reading them: by writing, and by jumps. The
   * others were read. Reads aren't counted themselves, since they have to be fast.
   */
  private _skippedCount = 0;

  constructor(bytes?: Uint8Array | ArrayBuffer | null) {
    this.SetData(bytes);
  }

  /** Replaces the data, which isn't copied, and goes to its start. */
  SetData(bytes?: Uint8Array | ArrayBuffer | null): void {
    this._baseData = bytes ? (bytes instanceof Uint8Array ? bytes : new Uint8Array(bytes)) : emptyBytes;
    this._length = this._baseData.length;
    this._position = 0;
    this._skippedCount = 0;
  }

  length(): number {
    return this._length;
  }

  /**
   * Returns how many bytes weren't read since the last rewind: those after the position, and those that were written.
   * So while a message is written this is its length, also after a jump back to its first field.
   */
  bytesAvailable(): number {
    const readCount = this._position - this._skippedCount;
    return this._length - readCount;
  }

  get _bytesAvailable(): number {
    return this.bytesAvailable();
  }

  get _pos(): number {
    return this._position;
  }

  /** Jumps without reading: `bytesAvailable` stays as it is. */
  set _pos(position: number) {
    this._skippedCount += position - this._position;
    this._position = position;
  }

  /** Goes to the start, to read what was written, or to read `bytes`. */
  Rewind(bytes?: Uint8Array): void {
    if (bytes) this.SetData(bytes);
    this._position = 0;
    this._skippedCount = 0;
  }

  Clear(): void {
    this.SetData();
  }

  /** Returns all data from the start, as a view that is valid until the next write. */
  Bytes(): Uint8Array {
    return this._baseData.subarray(0, this._length);
  }

  /** Extends the data, if necessary, so that `width` bytes can be written at the index `at`, and returns it. */
  private _ReserveBytes(at: number, width: number): Uint8Array {
    const end = at + width;
    if (end > this._baseData.length) {
      const grown = new Uint8Array(Math.max(end, this._baseData.length * 2, 64));
      grown.set(this._baseData.subarray(0, this._length));
      this._baseData = grown;
    }
    if (end > this._length) this._length = end;
    return this._baseData;
  }

  /** Moves the position past written bytes. */
  private _Advance(width: number): void {
    this._position += width;
    this._skippedCount += width;
  }

  WriteByte(value: number): void {
    this._ReserveBytes(this._position, 1)[this._position] = value;
    this._Advance(1);
  }

  WriteShort(value: number): void {
    const at = this._position;
    const data = this._ReserveBytes(at, 2);
    if (this.endian === 'bigEndian') {
      data[at] = value >> 8;
      data[at + 1] = value;
    } else {
      data[at] = value;
      data[at + 1] = value >> 8;
    }
    this._Advance(2);
  }

  WriteUShort(value: number): void {
    this.WriteShort(value);
  }

  WriteInt(value: number): void {
    const at = this._position;
    const data = this._ReserveBytes(at, 4);
    if (this.endian === 'bigEndian') {
      data[at] = value >> 24;
      data[at + 1] = value >> 16;
      data[at + 2] = value >> 8;
      data[at + 3] = value;
    } else {
      data[at] = value;
      data[at + 1] = value >> 8;
      data[at + 2] = value >> 16;
      data[at + 3] = value >> 24;
    }
    this._Advance(4);
  }

  /** Writes seven bits in each byte, the lowest first. The highest bit of a byte is set if another one follows. */
  WriteVarInt(value: number): void {
    let rest = value >>> 0;
    while (rest > 127) {
      this.WriteByte((rest & 127) | 128);
      rest >>>= 7;
    }
    this.WriteByte(rest);
  }

  /** As `WriteVarInt`, for up to 64 bits. */
  WriteVarLong(value: number | bigint): void {
    let rest = BigInt.asUintN(64, BigInt(value));
    while (rest > 127n) {
      this.WriteByte(Number(rest & 127n) | 128);
      rest >>= 7n;
    }
    this.WriteByte(Number(rest));
  }

  WriteLong(value: Long): void {
    value.writing(this);
  }

  /** Writes the number of bytes, and the text in UTF-8. */
  WriteString(text: string | null | undefined): void {
    if (!text) {
      this.WriteInt(0);
      return;
    }
    // As `WriteInt` and `WriteBytes` would, but a third faster: the text is encoded in its place, before its length.
    const textAt = Math.max(this._length, this._position + 4);
    const data = this._ReserveBytes(textAt, text.length * 3);
    const count = WriteUtf8(text, data, textAt);
    this._length = textAt + count;
    this.WriteInt(count);
    this._Advance(count);
  }

  /**
   * Appends bytes at the end of the data, wherever the position is, and moves the position by their number. Receive
   * buffers rely on that: more bytes arrive while a message is incomplete, and after `Rewind` it is read as a whole.
   */
  WriteBytes(bytes: ArrayLike<number>): void {
    const end = this._length;
    this._ReserveBytes(end, bytes.length).set(bytes, end);
    this._Advance(bytes.length);
  }

  WriteBean(bean: Bean): void {
    bean.writing(this);
  }

  /**
   * Throws if the bytes available can't hold a list of `count` items with at least `minBytes` each. Only the last item
   * may be cut short: an older server may send a list of one without the newest fields, which are read as 0. In a
   * longer list the items after the first would be misread, so never add fields to what is sent in lists. At least the
   * last item's first byte must be there, or it would be all zeros.
   */
  Expect(count: number, minBytes: number): void {
    if (count > 0 && (count - 1) * minBytes >= this.bytesAvailable()) throw new RangeError('a list runs past its end');
  }

  ReadByte(): number {
    const at = this._position++;
    return at < this._length ? this._baseData[at] : 0;
  }

  ReadShort(): number {
    return (this.ReadUShort() << 16) >> 16;
  }

  ReadUShort(): number {
    const first = this.ReadByte();
    const second = this.ReadByte();
    return this.endian === 'bigEndian' ? (first << 8) | second : (second << 8) | first;
  }

  ReadInt(): number {
    const at = this._position;
    const data = this._baseData;
    if (at + 4 <= this._length && this.endian === 'bigEndian') {
      this._position = at + 4;
      return (data[at] << 24) | (data[at + 1] << 16) | (data[at + 2] << 8) | data[at + 3];
    }
    const a = this.ReadByte();
    const b = this.ReadByte();
    const c = this.ReadByte();
    const d = this.ReadByte();
    return this.endian === 'bigEndian' ? (a << 24) | (b << 16) | (c << 8) | d : (d << 24) | (c << 16) | (b << 8) | a;
  }

  ReadUint(): number {
    return this.ReadInt() >>> 0;
  }

  ReadVarInt(): number {
    const first = this.ReadByte();
    if (first < 128) return first;
    let value = first & 127;
    for (let shift = 7; shift < 28; shift += 7) {
      const next = this.ReadByte();
      value |= (next & 127) << shift;
      if (next < 128) return value;
    }
    return value | (this.ReadByte() << 28);
  }

  /**
   * Returns the value of up to 64 bits as a number, which is exact up to 53 bits. It is for amounts, such as damage,
   * and so never negative, unlike that of `ReadVarInt`.
   */
  ReadVarLong(): number {
    // The first seven bytes have 49 bits, which a number holds exactly. Only longer values need the slower `bigint`.
    let low = 0;
    let scale = 1;
    for (let group = 0; group < 7; group++) {
      const next = this.ReadByte();
      low += (next & 127) * scale;
      if (next < 128) return low;
      scale *= 128;
    }
    let high = 0n;
    for (let group = 0n; group < 3n; group++) {
      const next = this.ReadByte();
      high |= BigInt(next & 127) << (group * 7n);
      if (next < 128) break;
    }
    return Number(BigInt.asUintN(64, (high << 49n) | BigInt(low)));
  }

  ReadLong(): Long {
    const value = new Long();
    value.reading(this);
    return value;
  }

  /** Returns null for an empty text. */
  ReadString(): string | null {
    const count = this.ReadInt();
    if (count <= 0) return null;
    const start = this._position;
    this._position = start + count;
    return Utf8ArrayToStr(this._baseData, start, Math.min(this._position, this._length));
  }

  /** Returns a copy of the next bytes. */
  ReadBytes(count: number): Uint8Array {
    const start = this._position;
    this._position = start + count;
    // `slice` of a `Buffer` would be a view.
    return new Uint8Array(this._baseData.subarray(start, Math.min(this._position, this._length)));
  }

  /** Returns the next bytes as a view, which is valid until the next write. */
  ViewBytes(count: number): Uint8Array {
    const start = this._position;
    this._position = start + count;
    return this._baseData.subarray(start, Math.min(this._position, this._length));
  }

  ReadBean<T extends Bean>(type: new () => T): T {
    const bean = new type();
    bean.reading(this);
    return bean;
  }
}
