import { Socket, WebConnection } from './socket';

/** The same as a TCP socket, over a WebSocket, for servers that offer one. */
export class BrowserSocket extends Socket {
  constructor(private readonly path = '/') {
    super();
  }

  protected override open(address: string, port: number): WebConnection {
    return new WebConnection(this.handlers, `ws://${address}:${port}${this.path}`, this.connectTimeout);
  }
}
