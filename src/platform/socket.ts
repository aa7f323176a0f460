import { hostSockets, type SocketEvents } from './hostLink';

export interface SocketHandlers {
  connect: () => void;
  disconnect: () => void;
  error: (reason?: string) => void;
  message: (bytes: Uint8Array) => void;
}

const nothing = () => {};

/** A TCP connection. An error and the close that follows it are one event; after `close` nothing more is told. */
export class Socket {
  /** Seconds. */
  connectTimeout = 10;
  connected = false;
  private id = 0;
  private handlers: SocketHandlers = { connect: nothing, disconnect: nothing, error: nothing, message: nothing };

  on<E extends keyof SocketHandlers>(event: E, handler: SocketHandlers[E]): void {
    this.handlers[event] = handler;
  }

  connect(address: string, port: number): void {
    const events: SocketEvents = {
      event: (name, reason) => {
        this.connected = name === 'connect';
        if (name !== 'connect') this.id = 0;
        this.handlers[name](reason);
      },
      data: (bytes) => this.handlers.message(bytes),
    };
    this.id = hostSockets.open(events, address, port, this.connectTimeout);
  }

  send(bytes: Uint8Array, length = bytes.length): void {
    if (this.connected) hostSockets.send(this.id, bytes.subarray(0, length));
  }

  /** What was sent before still arrives. */
  close(): void {
    if (this.id) hostSockets.close(this.id);
    this.id = 0;
    this.connected = false;
  }
}
