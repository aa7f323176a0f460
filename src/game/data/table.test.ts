import { deflateSync } from 'node:zlib';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { BinStream } from '#engine/net/binStream';
import { Id, Int, Str } from '#engine/net/codec';
import { Q_monster } from './bean/monsters';
import { table, WriteTable } from './table';

const columns = { q_id: Int, q_name: Str, q_hp: Id, q_note: Str };
const rows = [
  { q_id: 25, q_name: '听雨镇', q_hp: 2 ** 40 + 5, q_note: '镇' },
  { q_id: -3, q_name: '', q_hp: -1 },
  { q_id: 25, q_name: '听雨镇', q_hp: 70_000, q_note: '镇' },
];
const Make = () => class Rows extends table('q_rows', 'q_id', columns) {};
const Read = (bytes: Uint8Array) => {
  const Rows = Make();
  Rows.SetData(new BinStream(bytes));
  return Rows;
};

const log = vi.spyOn(console, 'error').mockImplementation(() => {});
beforeEach(() => log.mockClear());

describe('a table', () => {
  test('returns the rows that were written, in order and by key', () => {
    const Rows = Read(WriteTable(columns, rows, 7));
    expect(Rows.version).toBe(7);
    expect(Rows.GetList().map((row) => [row.q_id, row.q_name, row.q_hp.ToNumber(), row.q_note])).toEqual([
      [25, '听雨镇', 2 ** 40 + 5, '镇'],
      [-3, null, -1, null],
      [25, '听雨镇', 70_000, '镇'],
    ]);
    expect(Rows.GetList()[1].q_hp).toMatchObject({ hValue: -1, lValue: 0xffffffff });
    expect(Rows.Get(25)).toBe(Rows.GetList()[2]);
    expect(Rows.Get('25')).toBe(Rows.Get(25));
    expect(Rows.Get('025')).toBeUndefined();
    expect(Rows.Get(-3)).toBe(Rows.GetList()[1]);
    expect(log).not.toHaveBeenCalled();
  });

  test('is written as documented', () => {
    const body = WriteTable({ q_id: Int, q_name: Str }, [{ q_id: 5, q_name: '剑' }]);
    expect(Buffer.from(body).toString('hex')).toBe('00000001' + '00000001' + '00000005' + '00000003e58991');
  });

  test('adds a second file to the rows of the first, in the list that all readers share', () => {
    const Rows = Read(WriteTable(columns, rows));
    const list = Rows.GetList();
    list.reverse();
    Rows.SetData(new BinStream(WriteTable(columns, [{ q_id: 25, q_name: '新' }])));
    expect(Rows.GetList()).toBe(list);
    expect(list.map((row) => row.q_id)).toEqual([25, -3, 25, 25]);
    expect(Rows.Get(25)?.q_name).toBe('新');
  });

  test('keeps texts apart that differ only in their length', () => {
    const long = '剑'.repeat(30_000);
    const Rows = Read(WriteTable(columns, [{ q_name: long }, { q_name: long.slice(0, 5) }, { q_name: long }]));
    expect(Rows.GetList().map((row) => row.q_name?.length)).toEqual([30_000, 5, 30_000]);
  });

  test('drops a row that is cut off at any byte, and logs it', () => {
    const whole = WriteTable(columns, rows);
    const second = WriteTable(columns, rows.slice(0, 1)).length;
    const third = WriteTable(columns, rows.slice(0, 2)).length;
    for (let length = 8; length < whole.length; length++) {
      log.mockClear();
      const list = Read(whole.slice(0, length)).GetList();
      expect(list.length).toBe(length < second ? 0 : length < third ? 1 : 2);
      expect(list.at(-1)?.q_name ?? null).toBe(list.length === 1 ? '听雨镇' : null);
      expect(log.mock.calls.join()).toContain('q_rows');
    }
  });

  test.each([
    ['a count', 4, [0x7f, 0xff, 0xff, 0xff], 3],
    ['a text length', 12, [0x7f, 0xff, 0xff, 0xff], 0],
    ['a count below none', 4, [0xff, 0xff, 0xff, 0xff], 0],
  ])('stops reading at %s that is impossible, and logs it', (_, at, bytes, count) => {
    const body = WriteTable(columns, rows);
    body.set(bytes, at);
    expect(Read(body).GetList().length).toBe(count);
    expect(log).toHaveBeenCalled();
  });
});

describe('a table that waits for its first reader', () => {
  test.each([
    ['Get', 'GetList'],
    ['GetList', 'Get'],
  ] as const)('is read only once, by %s or by %s', (first, then) => {
    const Rows = Make();
    const list = Rows.GetList();
    const read = vi.spyOn(Rows, 'SetData');
    Rows.SetCompressedBody(deflateSync(WriteTable(columns, rows)));
    expect(read).not.toHaveBeenCalled();
    Rows[first](25);
    Rows[then](25);
    expect(read).toHaveBeenCalledOnce();
    expect(Rows.GetList()).toBe(list);
    expect(list.length).toBe(3);
  });

  test('throws for every reader if its file is damaged', () => {
    const Rows = Make();
    Rows.SetCompressedBody(new Uint8Array([1, 2, 3]));
    expect(() => Rows.Get(1)).toThrow();
    expect(() => Rows.GetList()).toThrow();
    Rows.SetCompressedBody(deflateSync(WriteTable(columns, rows)));
    expect(Rows.GetList().length).toBe(3);
  });
});

test('HP beyond 32 bits isn’t cut off', () => {
  Q_monster.SetData(new BinStream(WriteTable(Q_monster.columns, [{ q_id: 1, q_maxhp: 5e9 }])));
  expect(Q_monster.Get(1)?.q_maxhp.ToNumber()).toBe(5e9);
});
