import { hostLink, type Party } from './hostLink';
import { mostUnderway, type ToPage } from './hostProtocol';

export interface SocketHandlers {
  connect: () => void;
  disconnect: () => void;
  error: (reason?: string) => void;
  message: (bytes: Uint8Array) => void;
}

const nothing = () => {};

export const noHandlers = (): SocketHandlers => ({
  connect: nothing,
  disconnect: nothing,
  error: nothing,
  message: nothing,
});

/** One connection as the host keeps it. It outlives its socket until everything sent is on its way. */
class Line implements Party {
  isOpen = false;
  private readonly id: number;
  private underway = 0;
  private waiting: Uint8Array[] = [];
  private isClosing = false;

  constructor(
    private handlers: SocketHandlers | null,
    to: [address: string, port: number, timeout: number],
  ) {
    this.id = hostLink.join(this);
    hostLink.tell({ id: this.id, connect: to });
  }

  told(message: ToPage): void {
    if ('taken' in message) {
      this.underway -= message.taken;
      this.flush();
    } else if ('event' in message) {
      this.isOpen = message.event === 'connect';
      if (!this.isOpen) hostLink.leave(this.id);
      this.handlers?.[message.event](message.reason);
    }
  }

  bytes(bytes: Uint8Array): void {
    this.handlers?.message(bytes);
  }

  lost(): void {
    const event = this.isOpen ? 'disconnect' : 'error';
    this.isOpen = false;
    this.handlers?.[event]('no host');
  }

  send(bytes: Uint8Array): void {
    if (this.waiting.length || this.underway >= mostUnderway) this.waiting.push(bytes.slice());
    else this.pass(bytes);
  }

  private pass(bytes: Uint8Array): void {
    this.underway += bytes.length;
    hostLink.pass(this.id, bytes);
  }

  private flush(): void {
    while (this.waiting.length && this.underway < mostUnderway) this.pass(this.waiting.shift()!);
    if (!this.isClosing || this.waiting.length) return;
    hostLink.leave(this.id);
    hostLink.tell({ id: this.id, close: true });
  }

  close(): void {
    this.handlers = null;
    this.isClosing = true;
    this.flush();
  }
}

/** A TCP connection. An error and the close that follows it are one event; after `close` nothing more is told. */
export class Socket {
  /** Seconds. */
  connectTimeout = 10;
  private line: Line | null = null;
  private readonly handlers = noHandlers();

  get connected(): boolean {
    return this.line?.isOpen ?? false;
  }

  on<E extends keyof SocketHandlers>(event: E, handler: SocketHandlers[E]): void {
    this.handlers[event] = handler;
  }

  connect(address: string, port: number): void {
    this.close();
    this.line = new Line(this.handlers, [address, port, this.connectTimeout]);
  }

  send(bytes: Uint8Array, length = bytes.length): void {
    if (this.connected) this.line!.send(bytes.subarray(0, length));
  }

  /** What was sent before still arrives. */
  close(): void {
    this.line?.close();
    this.line = null;
  }
}
