import { BinStream } from '../../src/engine/net/binStream.ts';
import { CheckWord } from '../../src/game/net/guard.ts';
import type { Message } from '../../src/game/net/protocol.ts';

/** A request as the client sends it; the counter goes up with each. */
export function requestFrame(message: Message, counter: number, checkTime = 0): Uint8Array {
  const stream = new BinStream();
  stream.WriteInt(0);
  message.writeSendHead(stream, counter, checkTime);
  message.writing(stream);
  const length = stream.length() - 4;
  stream._pos = 0;
  stream.WriteInt(length);
  stream.WriteInt(CheckWord(counter, length));
  return stream.Bytes().slice();
}
