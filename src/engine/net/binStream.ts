import { Long } from './long';
import { Utf8ArrayToStr, WriteUtf8 } from './utf8';

export type Endian = 'bigEndian' | 'littleEndian';

/** A record within a message. */
export interface Bean {
  reading(stream: BinStream): void;
  writing(stream: BinStream): void;
}

const emptyBytes = new Uint8Array(0);

/**
 * The one byte stream: every binary format of the client is read and written through it.
 * Reading past the end gives zero bytes and a negative count of bytes available; the reader's owner judges that.
 */
export class BinStream {
  static readonly BIG_ENDIAN = 'bigEndian';
  static readonly LITTLE_ENDIAN = 'littleEndian';

  endian: Endian = BinStream.BIG_ENDIAN;
  private _baseData: Uint8Array = emptyBytes;
  private _length = 0;
  private _position = 0;
  /** How far writing, not reading, has moved the position since the last rewind. */
  private _writtenBytes = 0;

  constructor(bytes?: Uint8Array | ArrayBuffer | null) {
    this.SetData(bytes);
  }

  SetData(bytes?: Uint8Array | ArrayBuffer | null): void {
    this._baseData = bytes ? (bytes instanceof Uint8Array ? bytes : new Uint8Array(bytes)) : emptyBytes;
    this._length = this._baseData.length;
    this._position = 0;
    this._writtenBytes = 0;
  }

  length(): number {
    return this._length;
  }

  bytesAvailable(): number {
    return this._length - this._position + this._writtenBytes;
  }

  get _bytesAvailable(): number {
    return this.bytesAvailable();
  }

  get _pos(): number {
    return this._position;
  }

  /** Moving the position by hand leaves the count of bytes available as it is. */
  set _pos(position: number) {
    this._writtenBytes += position - this._position;
    this._position = position;
  }

  Rewind(bytes?: Uint8Array): void {
    if (bytes) this.SetData(bytes);
    this._position = 0;
    this._writtenBytes = 0;
  }

  Clear(): void {
    this.SetData();
  }

  /** The stored bytes: a view, valid until the next write. */
  Bytes(): Uint8Array {
    return this._baseData.subarray(0, this._length);
  }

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

  private _Advance(width: number): void {
    this._position += width;
    this._writtenBytes += width;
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

  WriteVarInt(value: number): void {
    let rest = value >>> 0;
    while (rest > 127) {
      this.WriteByte((rest & 127) | 128);
      rest >>>= 7;
    }
    this.WriteByte(rest);
  }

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

  WriteString(text: string | null | undefined): void {
    if (!text) {
      this.WriteInt(0);
      return;
    }
    const lengthPosition = this._position;
    this.WriteInt(0);
    const end = this._length;
    const data = this._ReserveBytes(end, text.length * 3);
    const count = WriteUtf8(text, data, end);
    this._length = end + count;
    this._position = lengthPosition;
    this._writtenBytes -= 4;
    this.WriteInt(count);
    this._Advance(count);
  }

  /** Appends at the end of the storage, wherever the position is. */
  WriteBytes(bytes: ArrayLike<number>): void {
    const end = this._length;
    this._ReserveBytes(end, bytes.length).set(bytes, end);
    this._Advance(bytes.length);
  }

  WriteBean(bean: Bean): void {
    bean.writing(this);
  }

  /** Throws if the rest can't hold a list of that length. An older writer may leave out fields of the last item. */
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

  ReadVarLong(): number {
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

  ReadString(): string | null {
    const count = this.ReadInt();
    if (count <= 0) return null;
    const start = this._position;
    this._position = start + count;
    return Utf8ArrayToStr(this._baseData, start, Math.min(this._position, this._length));
  }

  /** Returns a copy. */
  ReadBytes(count: number): Uint8Array {
    const start = this._position;
    this._position = start + count;
    return this._baseData.slice(start, Math.min(this._position, this._length));
  }

  /** As `ReadBytes` without the copy, for callers that are done before the stream is written again. */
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
