/*
 * Pins the byte layout of `BinStream` and the behaviour of the text decoder and `Long` that are
 * used with it. Expected bytes are written as hex, so a failing case shows the encoded form
 * directly. The table checks each codec in both directions, and the tests after it cover what a
 * round trip can't show: cut-off input, jumps of the position, and whether results share memory. A
 * changed hex value here means that data written earlier, or by the other side, no longer reads
 * the same.
 */
import { describe, expect, test } from 'vitest';
import { BinStream } from './binStream';
import { Long, LongUtil } from './long';
import { toUTF8Array, Utf8ArrayToStr } from './utf8';

/**
 * `Bytes` starts at index 0 wherever the position is, so no `Rewind` is needed after writing.
 */
const HexOf = (stream: BinStream) => Buffer.from(stream.Bytes()).toString('hex');
const StreamOf = (hex: string) => new BinStream(new Uint8Array(Buffer.from(hex, 'hex')));

describe('BinStream', () => {
  test.each([
    ['VarInt', 0, '00'],
    ['VarInt', 127, '7f'],
    ['VarInt', 128, '8001'],
    ['VarInt', 300, 'ac02'],
    ['VarInt', 2147483647, 'ffffffff07'],
    ['VarInt', -1, 'ffffffff0f'],
    ['VarInt', -128, '80ffffff0f'],
    ['VarLong', 300, 'ac02'],
    ['VarLong', 4294967296, '8080808010'],
    ['VarLong', 1234567890123456, 'c0f5aae4d3da9802'],
    ['Byte', 255, 'ff'],
    ['Short', -1, 'ffff'],
    ['UShort', 65535, 'ffff'],
    ['Int', -2, 'fffffffe'],
    ['String', 'abc', '00000003616263'],
    ['String', '剑a𠮷é', '0000000ae5899161f0a0aeb7c3a9'],
    ['String', null, '00000000'],
  ])('%s %s is %s both ways', (codec, value, hex) => {
    // The cast is needed because the method names are put together from the table's first column.
    const stream = new BinStream() as any;
    stream[`Write${codec}`](value);
    expect(HexOf(stream)).toBe(hex);
    const back = StreamOf(hex) as any;
    expect(back[`Read${codec}`]()).toBe(value);
    // Zero shows that the read consumed exactly the bytes that were written, which the value alone
    // wouldn't reveal.
    expect(back.bytesAvailable()).toBe(0);
  });

  test('a varint ends at its fifth byte, a varlong at its tenth', () => {
    // The fifth byte is shifted by 28, so just its low four bits fit into 32: 7f counts like 0f,
    // and 08 sets the sign bit alone.
    expect(StreamOf('ffffffff7f').ReadVarInt()).toBe(-1);
    expect(StreamOf('8080808008').ReadVarInt()).toBe(-2147483648);
    // These bytes hold 2 ** 64 - 1, which a number can't represent, so it rounds up to 2 ** 64.
    expect(StreamOf('ffffffffffffffffff01').ReadVarLong()).toBe(2 ** 64);
  });

  test('an empty text reads back as absent', () => {
    const stream = new BinStream();
    stream.WriteString('');
    stream.Rewind();
    expect(stream.ReadString()).toBeNull();
  });

  test('little-endian reverses the bytes of numbers, not of texts', () => {
    const stream = new BinStream();
    stream.endian = BinStream.LITTLE_ENDIAN;
    stream.WriteInt(1);
    stream.WriteShort(0x7fff);
    expect(HexOf(stream)).toBe('01000000ff7f');
    stream.Rewind();
    expect([stream.ReadInt(), stream.ReadShort()]).toEqual([1, 32767]);
  });

  test('writing over what is there keeps length and bytes available', () => {
    const stream = new BinStream();
    for (const value of [1, 2, 3]) stream.WriteInt(value);
    // The jump takes the skipped count from 12 back to 0, and the write raises it to 4 along with
    // the position, so no byte counts as read.
    stream._pos = 0;
    stream.WriteInt(9);
    expect([stream.length(), stream.bytesAvailable(), stream._pos]).toEqual([12, 12, 4]);
  });

  test('WriteBytes appends at the end, wherever the position is', () => {
    const stream = StreamOf('010203');
    stream.Rewind();
    stream.WriteBytes([4, 5, 6, 7, 8]);
    stream.Rewind();
    expect([stream.bytesAvailable(), [...stream.ReadBytes(8)]]).toEqual([8, [1, 2, 3, 4, 5, 6, 7, 8]]);
  });

  test('read bytes are a copy, also of a buffer', () => {
    const data = Buffer.from([1, 2, 3]);
    const bytes = new BinStream(data).ReadBytes(2);
    // The stream keeps the buffer itself, so a view would now begin with 9.
    data[0] = 9;
    expect([...bytes]).toEqual([1, 2]);
  });

  test('reading past the end gives zeros and a negative count of bytes available', () => {
    const stream = StreamOf('0102');
    expect(stream.ReadInt()).toBe(0x01020000);
    expect(stream.bytesAvailable()).toBe(-2);
    // The huge length is cut to the one byte that exists, while the next one is negative and gives
    // null.
    expect(StreamOf('7fffffff41').ReadString()).toBe('A');
    expect(StreamOf('ffffffff41').ReadString()).toBeNull();
  });
});

test('reading damaged text never throws', () => {
  const Text = (hex: string) => Utf8ArrayToStr(new Uint8Array(Buffer.from(hex, 'hex')));
  expect(Text('8041')).toBe('A');
  // The missing third byte counts as zero bits, which gives U+5240.
  expect(Text('e589')).toBe('剀');
  expect(Text('f8ff41')).toBe('A');
  const long = '江湖夜雨十年灯'.repeat(2000);
  expect(Utf8ArrayToStr(toUTF8Array(long))).toBe(long);
});

describe('Long', () => {
  test('an id is the same whether read, or made from a number or a text', () => {
    // The high half counts 2 ** 32 each, so 1 and 5 make 4294967301. A text is taken as hex, and
    // may lack leading zeros.
    const read = StreamOf('0000000100000005').ReadLong();
    const made = new Long(4294967301);
    const typed = new Long('100000005');
    expect([read.hValue, read.lValue, read.hexValue, read.toString(10), read.ToNumber()]).toEqual([
      1,
      5,
      '0000000100000005',
      '4294967301',
      4294967301,
    ]);
    expect(read.Equal(made) && made.Equal(typed)).toBe(true);
    expect(read.toGID()).toBe(typed.toGID());
    expect(read.toGID()).not.toBe(new Long(7).toGID());
  });

  test('all bits set is -1', () => {
    const value = StreamOf('ffffffffffffffff').ReadLong();
    // The high half is signed and the low half unsigned.
    expect([value.hValue, value.lValue, value.hexValue, value.ToNumber()]).toEqual([-1, 4294967295, LongUtil.MAX, -1]);
    expect(value.Equal(new Long(LongUtil.MAX))).toBe(true);
  });

  test('absent until set', () => {
    // Zero is set, unlike an absent value, yet its decimal text is empty.
    expect([new Long().hexValue, new Long(0).hexValue, new Long(0).toString(10)]).toEqual([null, LongUtil.ZERO, '']);
    expect(new Long(0).Equal(null)).toBe(false);
  });
});
