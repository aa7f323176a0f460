import type { Socket } from 'node:net';
import type { WebSocket } from 'ws';
import type { StartValues, ToHost, ToPage } from '../src/platform/hostProtocol.ts';
import { reasonOf } from './reason.ts';
import type { Services } from './services.ts';
import { TcpSocket } from './tcpSocket.ts';

/** While the page has this much still to take, the far ends have to wait. */
const mostWaiting = 1 << 20;
const progressInterval = 50;
const nothing = new Uint8Array();

type Question = Extract<ToHost, { ask: unknown }>;

/** Serves one page over its one connection: its questions, and its sockets to the outside. */
export function serveLink(page: WebSocket, services: Services, start: Promise<StartValues>): void {
  const sockets = new Map<number, TcpSocket>();
  const running = new Set<AbortController>();
  const held = new Set<Socket>();

  const tell = (message: ToPage) => {
    if (page.readyState === page.OPEN) page.send(JSON.stringify(message));
  };

  const sent = () => {
    if (!held.size || page.bufferedAmount > mostWaiting / 2) return;
    for (const socket of held) socket.resume();
    held.clear();
  };

  function pass(id: number, bytes: Buffer, from: Socket): void {
    const framed = Buffer.allocUnsafe(bytes.length + 4);
    framed.writeUInt32LE(id, 0);
    bytes.copy(framed, 4);
    page.send(framed, sent);
    if (page.bufferedAmount <= mostWaiting) return;
    from.pause();
    held.add(from);
  }

  function connect(id: number, to: [string, number, number]): void {
    try {
      const socket = new TcpSocket(to, {
        event: (event, reason) => {
          if (event !== 'connect') sockets.delete(id);
          tell({ id, event, reason });
        },
        bytes: (bytes, from) => pass(id, bytes, from),
        taken: (taken) => tell({ id, taken }),
      });
      sockets.set(id, socket);
    } catch (error) {
      // A port that cannot be one is refused at once.
      tell({ id, event: 'error', reason: reasonOf(error) });
    }
  }

  function close(id: number): void {
    sockets.get(id)?.close();
    sockets.delete(id);
  }

  async function answer({ id, ask, with: args }: Question, content: Uint8Array): Promise<void> {
    const stop = new AbortController();
    running.add(stop);
    let told = 0;
    try {
      const question = {
        content,
        progress: (received: number, total: number) => {
          const now = Date.now();
          if (now - told < progressInterval) return;
          told = now;
          tell({ id, progress: [received, total] });
        },
        stop,
      };
      if (!Object.hasOwn(services, ask)) throw new Error(`the host has no ${ask}`);
      const service = services[ask] as (...all: unknown[]) => unknown;
      tell({ id, answer: (await service(question, ...args)) ?? null });
    } catch (error) {
      tell({ id, failure: reasonOf(error) });
    } finally {
      running.delete(stop);
    }
  }

  function obey(message: ToHost, content: Uint8Array = nothing): void {
    if ('connect' in message) connect(message.id, message.connect);
    else if ('close' in message) close(message.id);
    else answer(message, content);
  }

  function hear(data: Buffer, isBinary: boolean): void {
    const id = isBinary ? data.readUInt32LE(0) : 0;
    if (id) sockets.get(id)?.write(data.subarray(4));
    else if (isBinary) {
      const end = 8 + data.readUInt32LE(4);
      obey(JSON.parse(data.toString('utf8', 8, end)), data.subarray(end));
    } else obey(JSON.parse(data.toString()));
  }

  page.on('message', (data: Buffer, isBinary) => {
    try {
      hear(data, isBinary);
    } catch (error) {
      // Other pages are served by the same process.
      console.error(`A page doesn't speak the host's language: ${reasonOf(error)}`);
      page.terminate();
    }
  });
  page.on('close', () => {
    for (const id of [...sockets.keys()]) close(id);
    for (const stop of running) stop.abort(new Error('the page is gone'));
  });
  // Its close follows.
  page.on('error', () => {});
  start.then(
    (values) => page.send(JSON.stringify(values)),
    (error) => {
      console.error(`The files cannot be listed: ${reasonOf(error)}`);
      page.close();
    },
  );
}
