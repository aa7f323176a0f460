import { connect, type Socket } from 'node:net';
import { maxBytesUnderway } from '../src/platform/hostProtocol.ts';
import { reasonOf } from './reason.ts';

export interface TcpEvents {
  event(name: 'connect' | 'disconnect' | 'error', reason?: string): void;
  /** What has come; the socket is for pausing while the page lags behind. */
  bytes(bytes: Buffer, from: Socket): void;
  taken(bytes: number): void;
}

/** Milliseconds for a far end that neither takes the rest nor closes. */
const patience = 10_000;

/** One connection of the page's to a server. */
export class TcpSocket {
  private readonly socket: Socket;
  private isOpen = false;
  private taken = 0;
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
      this.events?.event('connect');
    });
    socket.on('data', (bytes) => this.events?.bytes(bytes, socket));
    socket.on('error', (error) => {
      this.failure = reasonOf(error);
    });
    // An error is always followed by its close, so this alone tells the end, once.
    socket.on('close', () => {
      clearTimeout(timer);
      this.events?.event(this.isOpen ? 'disconnect' : 'error', this.failure);
    });
  }

  write(bytes: Uint8Array): void {
    this.socket.write(bytes, (error) => {
      if (error) return;
      this.taken += bytes.length;
      if (this.taken < maxBytesUnderway / 4) return;
      this.events?.taken(this.taken);
      this.taken = 0;
    });
  }

  /** Tells nothing more. What was sent still arrives. */
  close(): void {
    const { socket } = this;
    this.events = null;
    if (!this.isOpen) {
      socket.destroy();
      return;
    }
    // Whatever still comes is read and dropped: unread bytes would turn the close into a reset that loses what was sent.
    socket.resume();
    socket.setTimeout(patience, () => socket.destroy());
    socket.end(() => setTimeout(() => socket.destroy(), patience).unref());
  }
}
