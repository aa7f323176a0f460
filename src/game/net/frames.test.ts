/*
 * Checks how `ReadFrames` turns a byte stream into messages. `frame` builds the bytes of one
 * message, optionally damaged or compressed, and `read` feeds such pieces one after another into a
 * single buffer, as if each had arrived in its own network event. The tests then compare the
 * messages, the reported ids and the bytes left over, or expect a `FrameError`.
 */
import { zlibSync } from 'fflate';
import { expect, test } from 'vitest';
import { BinStream } from '#engine/net/binStream';
import { ResErrorMessage, ResHeartMessage, ResSubstituteMessage } from '#game/module/login/loginMessages';
import { ResRoundPlayerDisappearMessage } from '#game/module/map/mapMessages';
import { patch } from '../../../test/patch.ts';
import { FrameError, ReadFrames } from './frames';
import './messages';
import type { Message } from './protocol';

/** A message's frame as a server writes it. `change` may damage the body. */
function frame(message: Message, change = (body: Uint8Array) => body, flag = 0): Uint8Array {
  const written = new BinStream();
  message.writing(written);
  // The slice is a copy, so `change` may overwrite bytes in place.
  const body = change(written.Bytes().slice());
  const stream = new BinStream();
  // The flag fills the top byte, and the lower 24 bits count the id and the body. A body of 12
  // bytes gives 16, or 0x00000010 plain and 0x01000010 with flag 1.
  stream.WriteInt((flag << 24) | (body.length + 4));
  stream.WriteInt(message.getId());
  stream.WriteBytes(body);
  return stream.Bytes().slice();
}

const heart = (time: number) => patch(new ResHeartMessage(), { time, time2: 5, reset: 0 });
const taken = patch(new ResSubstituteMessage(), { ip: '10.0.0.7' });

/**
 * The buffer outlives each part, so the beginning of a frame left by one part is completed by the
 * next.
 */
function read(...parts: Uint8Array[]) {
  const buffer = new BinStream();
  const told: [number, boolean][] = [];
  const messages = parts.flatMap((part) => {
    buffer.WriteBytes(part);
    buffer.Rewind();
    return ReadFrames(buffer, (...what) => told.push(what));
  });
  return { messages, told, left: buffer.length() };
}

test('a stream cut anywhere gives its messages in their order', () => {
  const times = [1, 300, 70_000];
  const whole = Buffer.concat([...times.map((time) => frame(heart(time))), frame(taken)]);
  // Both ends are included: at 0 the first part is empty, and at the full length the second one
  // is.
  for (let cut = 0; cut <= whole.length; cut++) {
    const { messages, left } = read(whole.subarray(0, cut), whole.subarray(cut));
    // The last entry is undefined because the fourth message has no `time`.
    expect(messages.map((message) => (message as ResHeartMessage).time)).toEqual([...times, undefined]);
    expect((messages[3] as ResSubstituteMessage).ip).toBe('10.0.0.7');
    expect(left).toBe(0);
  }
});

/** Other servers send these bytes: they are calculated by hand, as docs/protocol.md explains them. */
test.each([
  ['a session', '00000008 0001870b 07d20909', { id1: 7, rnd: 1234, id2: 9 }],
  ['a plain frame', '00000010 00018707 00000008 31302e302e302e37', { ip: '10.0.0.7' }],
  ['a compressed frame', '0100001b 00018707 7801010c00f3ff 00000008 31302e302e302e37 070b018b', { ip: '10.0.0.7' }],
])('%s is read from the documented bytes', (_, bytes, fields) => {
  expect(read(Buffer.from(bytes.replaceAll(' ', ''), 'hex')).messages).toMatchObject([fields]);
});

test('a compressed body reads like a plain one, and an unknown message is reported and skipped', () => {
  const strange = frame(taken);
  // The id follows the four header bytes. `frame` returns a copy of its own, so offset 4 of the
  // underlying buffer is offset 4 of the frame.
  new DataView(strange.buffer).setInt32(4, 999_999);
  const { messages, told } = read(strange, frame(taken, zlibSync, 1));
  expect(messages).toHaveLength(1);
  expect((messages[0] as ResSubstituteMessage).ip).toBe('10.0.0.7');
  expect(told).toEqual([
    [999_999, false],
    [100_103, true],
  ]);
});

test('fields that an older server does not send read as zero', () => {
  const { messages } = read(
    frame(heart(300), (body) => body.slice(0, 2)),
    frame(taken, () => new Uint8Array()),
  );
  // Two bytes hold just the 300. `time2` was written as 5, so the 0 shows that it wasn't read from
  // the stream. A missing text gives null, not an empty string.
  expect(messages).toMatchObject([{ time: 300, time2: 0, reset: 0 }, { ip: null }]);
});

/**
 * 80 MiB of zeros. Compressed, they fit easily into the 24-bit size of a frame.
 */
const bomb = () => zlibSync(new Uint8Array(80 << 20), { level: 1 });
/** A thousand ids would take eight times as much. */
const crowd = () => Uint8Array.from({ length: 1002 }, (_, i) => [1000 >> 8, 1000 & 255][i] ?? 0);
/**
 * `crowd` begins with the bytes 3 and 232, a count of 3 * 256 + 232 = 1000, but only 1000 bytes
 * follow.
 */
const refused: [what: string, bytes: () => Uint8Array][] = [
  ['a body with bytes left over', () => frame(taken, (body) => Uint8Array.of(...body, 0))],
  ['a body cut short', () => frame(taken, (body) => body.slice(0, -3))],
  ['a text longer than its frame', () => frame(taken, (body) => body.fill(0x7f, 0, 4))],
  ['a list that its frame has no room for', () => frame(new ResRoundPlayerDisappearMessage(), crowd)],
  ['a frame without room for its id', () => Uint8Array.of(0, 0, 0, 2, 0, 0)],
  ['a plain body that is marked as compressed', () => frame(taken, undefined, 1)],
  ['a small body that expands beyond the memory', () => frame(taken, bomb, 1)],
];
test.each(refused)('%s is refused', (_what, bytes) => {
  expect(() => read(bytes())).toThrow(FrameError);
});

test('random bytes are refused or wait for more, but never hang', () => {
  // A fixed seed gives the same bytes on each run; the first is 48271 & 255 = 143. The seed runs
  // on through the rounds, so they differ.
  let seed = 1;
  const random = () => (seed = (seed * 48271) % 2147483647) & 255;
  for (let i = 0; i < 500; i++)
    try {
      const { messages } = read(Uint8Array.from({ length: 200 }, random));
      expect(messages).toEqual([]);
    } catch (error) {
      // A failed expectation inside the `try` lands here too, and still fails the test because it
      // isn't a `FrameError`.
      expect(error).toBeInstanceOf(FrameError);
    }
});

test('a refusal names the message', () => {
  expect(() => read(frame(patch(new ResErrorMessage(), { reason: 1 }), () => new Uint8Array(9)))).toThrow(
    expect.objectContaining({ id: 100_104 }),
  );
});
