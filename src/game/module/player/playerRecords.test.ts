import { expect, test } from 'vitest';
import { type Bean, BinStream } from '#engine/net/binStream';
import { Long } from '#engine/net/long';
import { patch } from '../../../../test/patch.ts';
import { CurrencyInfo, MyPlayerInfo, PlayerBriefInfo } from './playerRecords';

function WriteAndRead<T extends Bean>(record: T): { size: number; copy: T } {
  const stream = new BinStream();
  record.writing(stream);
  const size = stream.length();
  stream.Rewind();
  return { size, copy: stream.ReadBean(record.constructor as new () => T) };
}

test.each([
  patch(new MyPlayerInfo(), { personId: new Long(), guildId: new Long() }),
  patch(new PlayerBriefInfo(), { playerid: new Long() }),
])('an empty record has as many bytes as the server sends', (record) => {
  expect(WriteAndRead(record).size).toBe(69);
});

test('currencies have negative types of five bytes', () => {
  const { size, copy } = WriteAndRead(patch(new CurrencyInfo(), { type: -2, value: 7 }));
  expect([size, copy.type, copy.value]).toEqual([6, -2, 7]);
});

test('positions are signed, bytes are not, and a missing text is null', () => {
  const ids = { personId: new Long(5), guildId: new Long() };
  const { copy } = WriteAndRead(patch(new MyPlayerInfo(), ids, { x: -1, killnum: 200, name: '', spouseName: '小龙' }));
  expect([copy.x, copy.killnum, copy.name, copy.spouseName]).toEqual([-1, 200, null, '小龙']);
});
