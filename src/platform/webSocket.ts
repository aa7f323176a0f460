import { post } from './callbackQueue';
import { emptyHandlers, type SocketHandlers } from './socket';

/** The same as a TCP socket, over a WebSocket with binary messages, for servers that offer one. */
export class BrowserSocket {
  /** Seconds. */
  connectTimeout = 10;
  private socket: WebSocket | null = null;
  private readonly handlers = emptyHandlers();

  constructor(private readonly path = '/') {}

  get connected(): boolean {
    return this.socket?.readyState === WebSocket.OPEN;
  }

  on<E extends keyof SocketHandlers>(event: E, handler: SocketHandlers[E]): void {
    this.handlers[event] = handler;
  }

  connect(address: string, port: number): void {
    this.close();
    const socket = new WebSocket(`ws://${address}:${port}${this.path}`);
    socket.binaryType = 'arraybuffer';
    this.socket = socket;
    let isOpen = false;
    const timer = setTimeout(() => socket.close(), this.connectTimeout * 1000);
    // Not called if the socket has been replaced or closed meanwhile.
    const notify = (call: () => void) => post(() => this.socket === socket && call());
    socket.onopen = () => {
      isOpen = true;
      clearTimeout(timer);
      notify(() => this.handlers.connect());
    };
    socket.onmessage = ({ data }) => notify(() => this.handlers.message(new Uint8Array(data)));
    // An error is always followed by its close.
    socket.onclose = () => {
      clearTimeout(timer);
      notify(() => (isOpen ? this.handlers.disconnect() : this.handlers.error()));
    };
  }

  send(bytes: Uint8Array, length = bytes.length): void {
    if (this.connected) this.socket!.send(bytes.slice(0, length));
  }

  /** What was sent before still arrives. */
  close(): void {
    this.socket?.close();
    this.socket = null;
  }
}
