import { BinStream } from '#engine/net/binStream';
import { Inflate } from '#engine/net/inflate';
import { MESSAGE_POOL } from './messagePool';
import type { ReceivedMessage } from './protocol';

const compressedFlag = 1;

/** A frame that does not fit what this client declares; its connection cannot be trusted any further. */
export class FrameError extends Error {
  readonly id: number;

  constructor(id: number, message: string, cause?: unknown) {
    super(message, { cause });
    this.id = id;
  }
}

/**
 * The body of a message. Fields after its end read as zero, since an older server doesn't know them. But a text that runs
 * past the end is an error: the borders of the frames are lost.
 */
class MessageBody extends BinStream {
  override ReadString(): string | null {
    const hasBytes = this.bytesAvailable() > 0;
    const text = super.ReadString();
    if (hasBytes && this.bytesAvailable() < 0) throw new RangeError('a text runs past its frame');
    return text;
  }
}

/**
 * Cuts the whole frames off a rewound buffer and reads their messages, in order. What is left in the buffer is the
 * beginning of a frame that has not fully arrived. `onFrame` is called for each frame; undeclared messages are skipped.
 */
export function ReadFrames(buffer: BinStream, onFrame: (id: number, isKnown: boolean) => void): ReceivedMessage[] {
  const messages: ReceivedMessage[] = [];
  const length = buffer.length();
  let start = 0;
  while (length - start >= 4) {
    const header = buffer.ReadUint();
    const size = header & 0xffffff;
    if (size < 4) throw new FrameError(0, `a frame of ${size} bytes has no room for its id`);
    if (length - start < size + 4) break;
    const id = buffer.ReadInt();
    const body = buffer.ViewBytes(size - 4);
    const remainingBytes = length - start;
    start += size + 4;
    const type = MESSAGE_POOL._messagemap.get(id);
    onFrame(id, !!type);
    if (!type) continue;
    const message = new type();
    let unreadBytes: number;
    try {
      const stream = new MessageBody(header >>> 24 === compressedFlag && body.length ? Inflate(body) : body);
      message.reading(stream);
      unreadBytes = stream.bytesAvailable();
    } catch (error) {
      throw new FrameError(id, `${id}`, error);
    }
    if (unreadBytes > 0)
      throw new FrameError(id, ` length:${size}  remain: ${remainingBytes} buf.length:${length} id:${id}`);
    messages.push(message);
  }
  if (start === length) buffer.Clear();
  else if (start > 0) buffer.SetData(buffer.Bytes().slice(start));
  return messages;
}
