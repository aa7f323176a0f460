/*
 * Builds small packs in memory and feeds them to GameDataMgr through a mocked loader, then checks
 * which callbacks ran and what the tables and constants hold. Entry and Pack write the file
 * format, and Load plays the game's start and returns the calls in order. The tables, the bound
 * constants and the console spy are shared by the whole module, so what one test loads is still
 * there in the next.
 */
import '#platform/headless';
import { deflateSync } from 'node:zlib';
import { beforeEach, expect, test, vi } from 'vitest';
import { LoadMgr } from '#engine/loader/loadMgr';
import { BinStream } from '#engine/net/binStream';
import { Q_demonStar } from './bean/battles';
import { Q_attribute_rise } from './bean/forging';
import { Q_global } from './bean/global';
import { Q_item } from './bean/items';
import { Q_shop } from './bean/shops';
import { GameDataMgr } from './gameDataMgr';
import { GlobalParse, GlobalTextOf } from './globalParse';
import { type TableClass, WriteTable } from './table';

type Entry = [name: string | null, body: Uint8Array];
const Entry = (table: TableClass, rows: object[], name = table.packName): Entry => [
  name,
  deflateSync(WriteTable(table.columns, rows)),
];

/**
 * Data is compressed twice: each body by Entry, then the whole sequence of name, length and body
 * here. The length counts compressed bytes, so a reader can step over a body without inflating it.
 */
function Pack(entries: Entry[]): Uint8Array {
  const stream = new BinStream();
  stream.endian = BinStream.LITTLE_ENDIAN;
  for (const [name, body] of entries) {
    stream.WriteString(name);
    stream.WriteInt(body.length);
    stream.WriteBytes(body);
  }
  return deflateSync(stream.Bytes());
}

/** Loads a pack as the game's start does, and returns which callbacks were called. */
function Load(bytes: Uint8Array): string[] {
  const told: string[] = [];
  vi.spyOn(LoadMgr, 'LoadBinary').mockImplementation((url, target, _priority, args) => {
    // Only the pack is answered, and at once, so all callbacks have run when LoadData returns. The
    // request for the random names stays unanswered.
    if (url.endsWith('configGmData.res')) args?.complete?.call(target, bytes, args.completeParam);
    return null as never;
  });
  GameDataMgr.LoadData(
    told,
    () => told.push('complete'),
    () => told.push('error'),
    (name, max, cur) => told.push(`progress ${name}${cur}/${max}`),
  );
  return told;
}

const log = vi.spyOn(console, 'error').mockImplementation(() => {});
beforeEach(() => log.mockClear());

/**
 * Row 18 holds a real 0, row 30 is cut-off JSON, and row 116, which is bound below, has no row at
 * all.
 */
const globals = Entry(Q_global, [
  { q_id: 18, q_int_value: 0 },
  { q_id: 31, q_int_value: 900 },
  { q_id: 30, q_string_value: '[25000' },
]);

/**
 * These owners bind before any pack is loaded, so their defaults must stand until a load succeeds.
 */
const speeds = { max: 1, rate: [2, 2], missing: 3 };
GlobalParse.Bind(31, (row) => {
  speeds.max = row.q_int_value;
});
GlobalParse.Bind(30, (row) => {
  speeds.rate = JSON.parse(GlobalTextOf(row));
});
GlobalParse.Bind(116, (row) => {
  speeds.missing = row.q_int_value;
});

// The last case fails during the load because the constants are read right away, while other
// tables wait for their first use. In each case the error callback must be the only one called.
test.each([
  ['is no pack', new Uint8Array(40)],
  ['ends early', Pack([globals]).subarray(0, 30)],
  ['names more than it holds', deflateSync(new Uint8Array([4, 0, 0, 0, 113, 95, 97, 97, 255, 0, 0, 0]))],
  ['holds constants that cannot be read', Pack([['q_global', new Uint8Array(9)]])],
])('a file that %s is reported, so that the player can try again', (_, bytes) => {
  expect(Load(bytes)).toEqual(['error']);
  expect(log).toHaveBeenCalled();
});

// The entry without a name and the one named Q_global must be skipped: names match by exact case,
// so the constants keep their three rows.
test('the pack has the rows of the tables that it names, and each is read when it is first used', () => {
  const pack = Pack([
    [null, new Uint8Array(3)],
    Entry(Q_item, [{ q_id: 121, q_type: 2, q_kind: 5, q_name: '青冥' }]),
    Entry(Q_demonStar, [{ q_id: 1 }]),
    Entry(Q_shop, [{ q_id: 1 }]),
    Entry(Q_global, [{ q_id: 1 }], 'Q_global'),
    globals,
    Entry(Q_attribute_rise, [
      { q_id: '121_1', q_success: 90 },
      { q_id: '2_5_3', q_success: 70 },
      { q_id: '2_5_1', q_success: 1 },
    ]),
  ]);
  expect(Load(pack)).toEqual(['progress 1/1', 'complete']);

  expect(Q_item.Get(121)?.q_name).toBe('青冥');
  expect(Q_demonStar.GetList().length).toBe(1);
  expect(Q_shop.GetList(), 'a table of the servers').toEqual([]);
  expect(Q_global.GetList().length).toBe(3);

  // A value that can't be read leaves the owner's default, and the other constants still arrive.
  expect(speeds).toEqual({ max: 900, rate: [2, 2], missing: 3 });
  expect(log.mock.calls.join()).toMatch(/global 30.*global 116/s);

  // 121_1 has its own row, which wins over 2_5_1. 121_3 has none, so type 2 and kind 5 of item 121
  // lead to 2_5_3 and its 70. 121_9 finds neither, and there is no item 7.
  const Rate = (key: string) => Q_attribute_rise.Get(key)?.q_success;
  expect([Rate('121_1'), Rate('121_3'), Rate('121_9'), Rate('7_1')]).toEqual([90, 70, undefined, undefined]);

  let late = -1;
  GlobalParse.Bind(31, (row) => {
    late = row.q_int_value;
  });
  expect(late, 'an owner made after the tables').toBe(900);
  // Forget the errors of the load, so that what follows shows that a stored 0 is no error, while a
  // missing row gives 0 and is logged.
  log.mockClear();
  expect([GlobalParse.GetInt(18), GlobalParse.GetString(18)]).toEqual([0, null]);
  expect(log).not.toHaveBeenCalled();
  expect(GlobalParse.GetInt(5)).toBe(0);
  expect(log.mock.calls.join()).toContain('GLOBAL_PARSE-GETINT:5');
});

test('music and footsteps are decoded', () => {
  expect(GlobalParse.DecodeMapMusic('100_15;101')).toEqual([{ id: '100', delay: '15' }, { id: '101' }]);
  // Chances are out of 10000 and add up along the list: 5000 gives 0.5, and the next 5000 brings
  // it to 1.
  const sounds = GlobalParse.DecodeSound('[["land",[5000,1,2],[5000,3]]]');
  expect(sounds.Get('land')).toEqual([
    { chance: 0.5, list: [1, 2] },
    { chance: 1, list: [3] },
  ]);
});
