/*
 * Carries everything between a page and the host over one WebSocket: calls of services, and the
 * bytes of the page's TCP sockets. Text messages are JSON; binary ones begin with a number that is
 * either a socket's id or 0 for a call with content. Answers, events and progress go back with the
 * id that the page chose. Sockets and running calls belong to the connection and end with it.
 */
import type { Socket } from 'node:net';
import type { WebSocket } from 'ws';
import type { StartValues, ToHost, ToPage } from '../src/platform/hostProtocol.ts';
import { reasonOf } from './reason.ts';
import type { CallContext, Services } from './services.ts';
import { TcpSocket } from './tcpSocket.ts';

/** While more than this waits to be sent to the page, the sockets of its servers are paused. */
const maxBufferedBytes = 1 << 20;
const progressIntervalMs = 50;
const noContent = new Uint8Array();

type ServiceCall = Extract<ToHost, { ask: unknown }>;

/** Serves one page over its one connection: calls services for it, and opens its sockets to other servers. */
export function serveLink(page: WebSocket, services: Services, startValues: Promise<StartValues>): void {
  const sockets = new Map<number, TcpSocket>();
  const runningCalls = new Set<AbortController>();
  const pausedSockets = new Set<Socket>();

  const sendToPage = (message: ToPage) => {
    if (page.readyState === page.OPEN) page.send(JSON.stringify(message));
  };

  // Runs after each message to the page is sent. Sockets paused above 1 MiB go on only at 512 KiB
  // or less, so that they don't stop and start with every message.
  const resumeSockets = () => {
    if (!pausedSockets.size || page.bufferedAmount > maxBufferedBytes / 2) return;
    for (const socket of pausedSockets) socket.resume();
    pausedSockets.clear();
  };

  function forwardToPage(id: number, bytes: Buffer, from: Socket): void {
    // Four bytes of id, little-endian, then the data: 3 bytes for socket 5 make a frame of 7
    // bytes, which begins with 5, 0, 0, 0.
    const framed = Buffer.allocUnsafe(bytes.length + 4);
    framed.writeUInt32LE(id, 0);
    bytes.copy(framed, 4);
    page.send(framed, resumeSockets);
    if (page.bufferedAmount <= maxBufferedBytes) return;
    from.pause();
    pausedSockets.add(from);
  }

  function openSocket(id: number, to: [string, number, number]): void {
    try {
      const socket = new TcpSocket(to, {
        onEvent: (event, reason) => {
          // Every event but `connect` is taken as the socket's end. Later data or a close for this
          // id then finds no socket and does nothing.
          if (event !== 'connect') sockets.delete(id);
          sendToPage({ id, event, reason });
        },
        onBytes: (bytes, from) => forwardToPage(id, bytes, from),
        onTaken: (taken) => sendToPage({ id, taken }),
      });
      sockets.set(id, socket);
    } catch (error) {
      // An invalid port throws at once.
      sendToPage({ id, event: 'error', reason: reasonOf(error) });
    }
  }

  function closeSocket(id: number): void {
    sockets.get(id)?.close();
    sockets.delete(id);
  }

  // Nobody awaits this call, so a service's error has to be caught here and sent as a failure;
  // outside, it would be an unhandled rejection.
  async function callService({ id, ask, with: args }: ServiceCall, content: Uint8Array): Promise<void> {
    const controller = new AbortController();
    runningCalls.add(controller);
    let lastProgressAt = 0;
    try {
      const context: CallContext = {
        content,
        progress: (received: number, total: number) => {
          const now = Date.now();
          // At most one message in 50 ms; those between are dropped, possibly the last one too, so
          // the answer alone tells that a call is done.
          if (now - lastProgressAt < progressIntervalMs) return;
          lastProgressAt = now;
          sendToPage({ id, progress: [received, total] });
        },
        controller,
      };
      // Only the object's own names count: an inherited one such as `toString` is unknown.
      if (!Object.hasOwn(services, ask)) throw new Error(`the host has no ${ask}`);
      const service = services[ask] as (...all: unknown[]) => unknown;
      // JSON leaves out a property that is undefined, so a service without a result answers null.
      sendToPage({ id, answer: (await service(context, ...args)) ?? null });
    } catch (error) {
      sendToPage({ id, failure: reasonOf(error) });
    } finally {
      runningCalls.delete(controller);
    }
  }

  function handleMessage(message: ToHost, content: Uint8Array = noContent): void {
    if ('connect' in message) openSocket(message.id, message.connect);
    else if ('close' in message) closeSocket(message.id);
    else callService(message, content);
  }

  // With id 0, bytes 4 to 7 hold the length of the JSON, which starts at byte 8, and the rest is
  // content. For 20 bytes of JSON, the content starts at byte 28. A socket can therefore not have
  // the id 0.
  function handlePageData(data: Buffer, isBinary: boolean): void {
    const id = isBinary ? data.readUInt32LE(0) : 0;
    if (id) sockets.get(id)?.write(data.subarray(4));
    else if (isBinary) {
      const end = 8 + data.readUInt32LE(4);
      handleMessage(JSON.parse(data.toString('utf8', 8, end)), data.subarray(end));
    } else handleMessage(JSON.parse(data.toString()));
  }

  page.on('message', (data: Buffer, isBinary) => {
    try {
      handlePageData(data, isBinary);
    } catch (error) {
      // Other pages are served by the same process.
      console.error('A message of the page cannot be read:', error);
      // The close event that follows also ends this page's sockets and calls.
      page.terminate();
    }
  });
  page.on('close', () => {
    for (const id of [...sockets.keys()]) closeSocket(id);
    // Services get this controller in their context, so that a download, for example, stops with
    // this reason.
    for (const controller of runningCalls) controller.abort(new Error('the page is gone'));
  });
  // An error is always followed by a close.
  page.on('error', () => {});
  // The listeners above are set first, so a message or a close that comes before the values are
  // ready is handled.
  startValues.then(
    (values) => page.send(JSON.stringify(values)),
    (error) => {
      console.error('The files cannot be listed:', error);
      page.close();
    },
  );
}
