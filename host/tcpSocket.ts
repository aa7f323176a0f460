import { connect, type Socket } from 'node:net';
import { maxBytesUnderway } from '../src/platform/hostProtocol.ts';
import { reasonOf } from './reason.ts';

export interface TcpEvents {
  onEvent(name: 'connect' | 'disconnect' | 'error', reason?: string): void;
  /** Data has arrived. The socket can be paused while the page lags behind. */
  onBytes(bytes: Buffer, from: Socket): void;
  /** The server has taken this many more bytes. */
  onTaken(bytes: number): void;
}

/** A closed socket is destroyed after this, if its server neither takes the remaining data nor closes. */
const maxLingerMs = 10_000;

/** One connection from the page to a server. */
export class TcpSocket {
  private readonly socket: Socket;
  private isOpen = false;
  private unreportedBytes = 0;
  private failure: string | undefined;

  constructor(
    [address, port, timeout]: [address: string, port: number, timeout: number],
    private events: TcpEvents | null,
  ) {
    const socket = connect({ host: address, port, noDelay: true });
    this.socket = socket;
    const timer = setTimeout(() => socket.destroy(new Error('timeout')), timeout * 1000);
    socket.on('connect', () => {
      this.isOpen = true;
      clearTimeout(timer);
      this.events?.onEvent('connect');
    });
    socket.on('data', (bytes) => this.events?.onBytes(bytes, socket));
    socket.on('error', (error) => {
      this.failure = reasonOf(error);
    });
    // An error is always followed by its close, so this alone tells the end, once.
    socket.on('close', () => {
      clearTimeout(timer);
      this.events?.onEvent(this.isOpen ? 'disconnect' : 'error', this.failure);
    });
  }

  write(bytes: Uint8Array): void {
    this.socket.write(bytes, (error) => {
      if (error) return;
      this.unreportedBytes += bytes.length;
      if (this.unreportedBytes < maxBytesUnderway / 4) return;
      this.events?.onTaken(this.unreportedBytes);
      this.unreportedBytes = 0;
    });
  }

  /** Closes without further callbacks. What was sent still arrives. */
  close(): void {
    const { socket } = this;
    this.events = null;
    if (!this.isOpen) {
      socket.destroy();
      return;
    }
    // Reads and drops what still arrives: unread bytes would turn the close into a reset, which loses what was sent.
    socket.resume();
    socket.setTimeout(maxLingerMs, () => socket.destroy());
    socket.end(() => setTimeout(() => socket.destroy(), maxLingerMs).unref());
  }
}
