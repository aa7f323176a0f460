import type { Bean, BinStream } from './binStream';

const hexWords: string[] = Array.from({ length: 65536 }, (_, word) => word.toString(16).padStart(4, '0'));

const Hex32 = (word: number) => hexWords[word >>> 16] + hexWords[word & 0xffff];

/** The numbers that `toGID` gives ids, and new ids for objects that only this client knows. */
export const LongUtil = {
  oSID2GID: new Map<string, number>(),
  GID_MAGIC: 1000,
  SIM_SID: 0x70000001,
  ZERO: '0000000000000000',
  MAX: 'ffffffffffffffff',
  MAX_UINT: 0xffffffff,

  GetLong(): Long {
    return new Long(LongUtil.SIM_SID++);
  },

  /** Decimal text; a zero result is the empty text. */
  Add(a: number | string, b: number | string): string {
    return DecimalText(BigInt(a) + BigInt(b));
  },

  Multi(a: number | string, b: number | string): string {
    return DecimalText(BigInt(a) * BigInt(b));
  },
};

const DecimalText = (value: bigint) => (value === 0n ? '' : value.toString());

/** A 64-bit id. Maps file objects under its text, `hexValue`; the scene under its small number, `toGID`. */
export class Long implements Bean {
  hValue = 0;
  lValue = 0;
  private _hexText: string | null = null;
  private _isSet = false;

  constructor(value?: number | string) {
    if (typeof value === 'string') this.StringValue(value);
    else if (typeof value === 'number') this.IntValue(value);
  }

  /** 16 hexadecimal digits, made when first asked for: most ids in a message are never looked at. */
  get hexValue(): string | null {
    if (this._hexText === null && this._isSet) this._hexText = Hex32(this.hValue) + Hex32(this.lValue);
    return this._hexText;
  }

  private _SetWords(high: number, low: number): void {
    this.hValue = high | 0;
    this.lValue = low >>> 0;
    this._hexText = null;
    this._isSet = true;
  }

  IntValue(value: number): void {
    this._SetWords(Math.floor(value / 4294967296), value % 4294967296);
  }

  StringValue(text: string): void {
    const hex = text.padStart(16, '0').slice(-16);
    this._SetWords(Number.parseInt(hex.slice(0, 8), 16), Number.parseInt(hex.slice(8), 16));
    this._hexText = hex;
  }

  writing(stream: BinStream): void {
    stream.WriteInt(this.hValue);
    stream.WriteInt(this.lValue);
  }

  reading(stream: BinStream): void {
    this.hValue = stream.ReadInt();
    this.lValue = stream.ReadUint();
    this._hexText = null;
    this._isSet = true;
  }

  toString(radix?: number): string {
    if (radix === 10) return DecimalText(BigInt(this.hValue) * 4294967296n + BigInt(this.lValue));
    return this.hexValue ?? '';
  }

  Equal(other: Long | null | undefined): boolean {
    return !!other && other.hValue === this.hValue && other.lValue === this.lValue;
  }

  IsZero(): boolean {
    return this.hValue === 0 && this.lValue === 0;
  }

  /** The scene's number of this id: the same for the life of the process. */
  toGID(): number {
    const text = this.hexValue ?? '';
    let gid = LongUtil.oSID2GID.get(text);
    if (gid === undefined) {
      gid = LongUtil.GID_MAGIC++;
      LongUtil.oSID2GID.set(text, gid);
    }
    return gid;
  }

  ToNumber(): number {
    return this.hValue * 4294967296 + this.lValue;
  }

  clone(): Long {
    const copy = new Long();
    copy.hValue = this.hValue;
    copy.lValue = this.lValue;
    copy._hexText = this._hexText;
    copy._isSet = this._isSet;
    return copy;
  }
}
