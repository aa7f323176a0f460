import { createConnection, type Socket } from 'node:net';
import type { WebSocket } from 'ws';

type Command =
  { id: number; do: 'connect'; address: string; port: number; timeout: number } | { id: number; do: 'close' };

/** While the page has this much still to take, the far end has to wait. */
const mostWaiting = 1 << 20;

/** The page's TCP sockets: commands and events travel as text, the streams' bytes behind the socket's number. */
export function serveSockets(page: WebSocket): void {
  const sockets = new Map<number, Socket>();

  const tell = (id: number, event: 'connect' | 'disconnect' | 'error', reason?: string) => {
    if (page.readyState === page.OPEN) page.send(JSON.stringify({ id, event, reason }));
  };

  function connect({ id, address, port, timeout }: Command & { do: 'connect' }): void {
    const socket = createConnection({ host: address, port, noDelay: true });
    sockets.set(id, socket);
    let isOpen = false;
    let failure: string | undefined;
    const timer = setTimeout(() => socket.destroy(new Error('timeout')), timeout * 1000);
    socket.on('connect', () => {
      isOpen = true;
      clearTimeout(timer);
      tell(id, 'connect');
    });
    socket.on('data', (bytes) => {
      const framed = Buffer.allocUnsafe(bytes.length + 4);
      framed.writeUInt32LE(id, 0);
      bytes.copy(framed, 4);
      page.send(framed, () => {
        if (socket.isPaused() && page.bufferedAmount < mostWaiting / 2) socket.resume();
      });
      if (page.bufferedAmount > mostWaiting) socket.pause();
    });
    socket.on('error', (error) => {
      failure = error.message;
    });
    // An error is always followed by its close, so this alone tells the end, once.
    socket.on('close', () => {
      clearTimeout(timer);
      if (sockets.delete(id)) tell(id, isOpen ? 'disconnect' : 'error', failure);
    });
  }

  page.on('message', (data: Buffer, isBinary) => {
    if (isBinary) {
      sockets.get(data.readUInt32LE(0))?.write(data.subarray(4));
      return;
    }
    const command = JSON.parse(data.toString()) as Command;
    if (command.do === 'connect') connect(command);
    else {
      const socket = sockets.get(command.id);
      sockets.delete(command.id);
      // What was sent still arrives; a connection that never opened has nothing to deliver.
      if (socket?.connecting) socket.destroy();
      else socket?.end();
    }
  });
  page.on('close', () => {
    for (const socket of sockets.values()) socket.destroy();
    sockets.clear();
  });
}
