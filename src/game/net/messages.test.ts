import { expect, test } from 'vitest';
import { type Bean, BinStream } from '#engine/net/binStream';
import type { Field, ValueType } from '#engine/net/codec';
import { Long } from '#engine/net/long';
import { PlayerBriefInfo } from '#game/module/player/playerRecords';
import { patch } from '../../../test/patch.ts';
import { declared } from './messagePool';
import './messages';

const samples: Record<string, unknown> = {
  Byte: 200,
  Short: -2,
  UShort: 40000,
  Int: -3,
  VarInt: -1,
  VarLong: 2 ** 53 - 1,
  String: '听雨',
};

/** An object of this type with something in every field. */
function Filled(type: new () => any): any {
  const value = new type();
  const fields = (type as any).fields as Record<string, Field> | undefined;
  if (!fields) return patch(value, { x: 7, y: -7 });
  const Sample = (item: ValueType) =>
    typeof item === 'function'
      ? Filled(item)
      : item.name === 'Long'
        ? new Long('8000000100000002')
        : samples[item.name];
  for (const [name, field] of Object.entries(fields))
    value[name] = 'list' in field ? [Sample(field.list), Sample(field.list)] : Sample(field);
  return value;
}

function Written(bean: Bean): BinStream {
  const stream = new BinStream();
  bean.writing(stream);
  stream.Rewind();
  return stream;
}

test.each([...declared.messages])('%s is read as it was written', (_, type) => {
  const sent = Written(Filled(type));
  const arrived = new type();
  arrived.reading(sent);
  expect(sent.bytesAvailable()).toBe(0);
  expect(Written(arrived).Bytes()).toEqual(sent.Bytes());
});

test('an empty record has the size that servers expect', () => {
  expect(Written(patch(new PlayerBriefInfo(), { playerid: new Long(0) })).length()).toBe(69);
});
