import { post } from './callbackQueue';
import { hostLink, type LinkListener } from './hostLink';
import { maxBytesUnderway, type ToPage } from './hostProtocol';
import { httpGet } from './http';
import { logForSupport } from './log';
import { webPage } from './webPage';

export interface SocketHandlers {
  connect: () => void;
  disconnect: (reason?: string) => void;
  error: (reason?: string) => void;
  message: (bytes: Uint8Array) => void;
}

const doNothing = () => {};

export const emptyHandlers = (): SocketHandlers => ({
  connect: doNothing,
  disconnect: doNothing,
  error: doNothing,
  message: doNothing,
});

interface Connection {
  readonly isOpen: boolean;
  send(bytes: Uint8Array): void;
  /** What was sent before still arrives. */
  close(): void;
}

/** A connection that the host keeps. After `close` it lives on until everything sent is on its way. */
class HostConnection implements Connection, LinkListener {
  isOpen = false;
  private readonly id: number;
  private bytesUnderway = 0;
  private waitingBytes: Uint8Array[] = [];
  private isClosing = false;

  constructor(
    private handlers: SocketHandlers | null,
    to: [address: string, port: number, timeout: number],
  ) {
    this.id = hostLink.register(this);
    hostLink.send({ id: this.id, connect: to });
  }

  onMessage(message: ToPage): void {
    if ('taken' in message) {
      this.bytesUnderway -= message.taken;
      this.flush();
    } else if ('event' in message) {
      this.isOpen = message.event === 'connect';
      if (!this.isOpen) hostLink.unregister(this.id);
      this.handlers?.[message.event](message.reason);
    }
  }

  onBytes(bytes: Uint8Array): void {
    this.handlers?.message(bytes);
  }

  onLost(): void {
    const event = this.isOpen ? 'disconnect' : 'error';
    this.isOpen = false;
    this.handlers?.[event]('no host');
  }

  send(bytes: Uint8Array): void {
    if (this.waitingBytes.length || this.bytesUnderway >= maxBytesUnderway) this.waitingBytes.push(bytes.slice());
    else this.sendNow(bytes);
  }

  private sendNow(bytes: Uint8Array): void {
    this.bytesUnderway += bytes.length;
    hostLink.sendBytes(this.id, bytes);
  }

  private flush(): void {
    while (this.waitingBytes.length && this.bytesUnderway < maxBytesUnderway) this.sendNow(this.waitingBytes.shift()!);
    if (!this.isClosing || this.waitingBytes.length) return;
    hostLink.unregister(this.id);
    hostLink.send({ id: this.id, close: true });
  }

  close(): void {
    this.handlers = null;
    this.isClosing = true;
    this.flush();
  }
}

let isFailureLogged = false;

/** Logs why a WebSocket fails, such as an expired certificate. Browsers don't say it, but the host does. */
function logFailure(url: string): void {
  if (isFailureLogged || webPage) return;
  isFailureLogged = true;
  const logResult = (result: string | number) => logForSupport(`${url}: ${result}`);
  httpGet(url.replace(/^ws/, 'http'), {}, logResult, logResult);
}

/** A WebSocket with binary messages. */
export class WebConnection implements Connection {
  isOpen = false;
  private readonly socket: WebSocket;

  constructor(
    private handlers: SocketHandlers | null,
    url: string,
    timeout: number,
  ) {
    const socket = new WebSocket(url);
    this.socket = socket;
    socket.binaryType = 'arraybuffer';
    const timer = setTimeout(() => socket.close(), timeout * 1000);
    socket.onopen = () => {
      clearTimeout(timer);
      post(() => {
        this.isOpen = true;
        this.handlers?.connect();
      });
    };
    socket.onmessage = ({ data }) => post(() => this.handlers?.message(new Uint8Array(data)));
    // An error is always followed by its close.
    socket.onclose = () => {
      clearTimeout(timer);
      post(() => {
        const event = this.isOpen ? 'disconnect' : 'error';
        if (event === 'error' && this.handlers) logFailure(url);
        this.isOpen = false;
        this.handlers?.[event]();
      });
    };
  }

  send(bytes: Uint8Array): void {
    // The server may have closed the connection in this frame. The browser would log an error.
    if (this.socket.readyState === WebSocket.OPEN) this.socket.send(bytes.slice());
  }

  close(): void {
    this.handlers = null;
    this.socket.close();
  }
}

/**
 * A TCP connection, which the host or a relay makes. An error and the close that follows it are one event; after `close`
 * no handler is called.
 */
export class Socket {
  /**
   * The address of a relay, which takes WebSockets and connects to the game server that the `token` names. If it is set,
   * no connection is made without it.
   */
  static relayUrl = '';
  /** Seconds. */
  connectTimeout = 10;
  private connection: Connection | null = null;
  protected readonly handlers = emptyHandlers();

  get connected(): boolean {
    return this.connection?.isOpen ?? false;
  }

  on<E extends keyof SocketHandlers>(event: E, handler: SocketHandlers[E]): void {
    this.handlers[event] = handler;
  }

  connect(address: string, port: number): void {
    this.close();
    this.connection = this.open(address, port);
  }

  protected open(address: string, port: number): Connection {
    if (!Socket.relayUrl) return new HostConnection(this.handlers, [address, port, this.connectTimeout]);
    const url = new URL(Socket.relayUrl);
    url.searchParams.set('token', `${address}:${port}`);
    return new WebConnection(this.handlers, url.href, this.connectTimeout);
  }

  send(bytes: Uint8Array, length = bytes.length): void {
    if (this.connected) this.connection!.send(bytes.subarray(0, length));
  }

  /** What was sent before still arrives. */
  close(): void {
    this.connection?.close();
    this.connection = null;
  }
}
