/*
 * Tests the page's sockets from end to end: bytes go from a Socket over the link to the host, and
 * from there over TCP to a server in this same process. A test holds both ends, the socket with
 * its log of events and the peer that the server accepted. One page with one link serves all
 * tests, while the server and its peers are new for each. The tests cover order, flow control in
 * both directions, and that each end of a connection is reported exactly once.
 */
import { connect, createServer, type Server, type Socket as TcpSocket } from 'node:net';
import { setTimeout as pause } from 'node:timers/promises';
import { Worker } from 'node:worker_threads';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Socket } from '#platform/socket';
import { maxWaitMs } from '../test/timeouts.ts';
import { openTestPage, type TestPage } from './testPage.ts';

const megabyte = 1 << 20;

let page: TestPage;
let server: Server;
let port: number;
let peers: TcpSocket[];

beforeAll(async () => {
  page = await openTestPage();
});
afterAll(() => page.close());

beforeEach(async () => {
  peers = [];
  // Without a listener, the error of a reset connection would be thrown and end the test run.
  server = createServer((peer) => void peers.push(peer.on('error', () => {})));
  // Port 0 lets the system choose a free one, which is known only once the server listens.
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done));
  port = (server.address() as { port: number }).port;
});
afterEach(() => {
  for (const peer of peers) peer.destroy();
  server.close();
});

/** A socket whose events are logged. */
function socketWithLog(): { socket: Socket; log: string[]; received: Uint8Array[] } {
  const socket = new Socket();
  const log: string[] = [];
  const received: Uint8Array[] = [];
  socket.on('connect', () => log.push('connect'));
  socket.on('disconnect', () => log.push('disconnect'));
  socket.on('error', (reason) => log.push(`error ${reason}`));
  socket.on('message', (bytes) => received.push(bytes));
  return { socket, log, received };
}

async function openSocket() {
  const made = socketWithLog();
  const before = peers.length;
  made.socket.connect('127.0.0.1', port);
  // The page may hear of the connection before the server's callback has run, so this waits for
  // the peer too. An error ends the wait at once, and the next line then shows it.
  await vi.waitUntil(() => made.log.length && (made.log[0] !== 'connect' || peers.length > before), maxWaitMs);
  expect(made.log).toEqual(['connect']);
  return { ...made, peer: peers.at(-1)! };
}

/** Numbers from 0 on, so that lost or swapped bytes are noticed. */
function countingBytes(length: number): Buffer {
  // The length has to be a multiple of 4, as each number takes four bytes: 3 megabytes hold
  // 786,432 different numbers.
  const numbers = new Uint32Array(length / 4);
  for (let i = 0; i < numbers.length; i++) numbers[i] = i;
  return Buffer.from(numbers.buffer);
}

test('data arrives complete and in order both ways, and each socket gets its own', async () => {
  // The second socket is opened only after the first has its peer, since openSocket takes the
  // newest peer as its own.
  const [first, second] = [await openSocket(), await openSocket()];
  first.peer.write('to the first');
  second.peer.write('to the second');
  await vi.waitUntil(() => first.received.length && second.received.length, maxWaitMs);
  expect(Buffer.concat(first.received).toString()).toBe('to the first');
  expect(Buffer.concat(second.received).toString()).toBe('to the second');

  const sent = countingBytes(3 * megabyte);
  // Pieces that fit no buffer size evenly: 3,145,728 bytes make 3146 messages, the last of 728
  // bytes.
  for (let i = 0; i < sent.length; i += 1000) first.socket.send(sent.subarray(i, i + 1000));
  const arrived: Buffer[] = [];
  let length = 0;
  // Listening only now loses nothing, as a stream keeps what has arrived until someone reads it.
  first.peer.on('data', (bytes) => {
    arrived.push(bytes);
    length += bytes.length;
  });
  await vi.waitUntil(() => length === sent.length, maxWaitMs);
  expect(Buffer.concat(arrived).equals(sent)).toBe(true);
});

test('sending copies the given length of a buffer, which can be reused at once', async () => {
  const { socket, peer } = await openSocket();
  const buffer = Buffer.from('one and more');
  socket.send(buffer, 3);
  // Had the socket kept a reference instead of a copy, the server could receive "xxx".
  buffer.fill('x');
  const [bytes] = await new Promise<Buffer[]>((done) => peer.once('data', (data) => done([data])));
  expect(bytes.toString()).toBe('one');
});

test("a server that doesn't read stops the page from sending, and gets everything once it reads, even after the close", async () => {
  const { socket, peer, log } = await openSocket();
  peer.pause();
  const before = page.sentBytes();
  const sent = countingBytes(48 * megabyte);
  for (let i = 0; i < sent.length; i += megabyte) socket.send(sent.subarray(i, i + megabyte));
  // Most of the data is still waiting in the page here, so the close must not overtake it.
  socket.close();
  await pause(300);
  // Of the 48 megabytes, less than a third may have left the page while the server takes nothing.
  expect(page.sentBytes() - before).toBeLessThan(16 * megabyte);

  const arrived: Buffer[] = [];
  // After an explicit pause, a listener alone doesn't start the flow again, hence the resume.
  peer.on('data', (bytes) => arrived.push(bytes)).resume();
  await new Promise((done) => peer.once('end', done));
  expect(Buffer.concat(arrived).equals(sent)).toBe(true);
  // A close by the page itself is not reported as a disconnect.
  expect(log).toEqual(['connect']);
});

test("a page that doesn't read stops the servers from sending, and gets everything once it reads", async () => {
  const [one, other] = [await openSocket(), await openSocket()];
  page.pauseReading(true);
  const sent = countingBytes(48 * megabyte);
  // Each peer makes a single write, which writableLength counts in full until the system has taken
  // all of it. An unchanged length below thus means that the write is unfinished, not that no byte
  // has left.
  for (const { peer } of [one, other]) peer.write(sent);
  await pause(300);
  // Nothing but what the buffers on the way hold has left.
  for (const { peer } of [one, other]) expect(peer.writableLength).toBe(sent.length);
  page.pauseReading(false);
  const lengthOf = (parts: Uint8Array[]) => parts.reduce((sum, { length }) => sum + length, 0);
  await vi.waitUntil(() => [one, other].every(({ received }) => lengthOf(received) === sent.length), maxWaitMs);
  for (const { received } of [one, other]) expect(Buffer.concat(received).equals(sent)).toBe(true);
});

test('data that was sent right before the close arrives, and then the close', async () => {
  const { socket, peer, log } = await openSocket();
  // Unread bytes on our side must not turn the close into a reset.
  peer.write(Buffer.alloc(100_000));
  socket.send(Buffer.from('goodbye'));
  socket.close();
  const arrived: Buffer[] = [];
  peer.on('data', (bytes) => arrived.push(bytes));
  // The peer closes by itself once it has read to the end, because its server doesn't keep
  // half-open connections.
  await new Promise((done) => peer.once('close', done));
  expect(Buffer.concat(arrived).toString()).toBe('goodbye');
  expect(log).toEqual(['connect']);
});

test('a close or a reset by the server is reported once, after the data', async () => {
  for (const end of ['end', 'resetAndDestroy'] as const) {
    const { log, received, peer, socket } = await openSocket();
    // Only the orderly end is tested with data, since a reset may discard what is underway.
    if (end === 'end') peer.write('last words');
    peer[end]();
    await vi.waitUntil(() => log.length > 1, maxWaitMs);
    // Leaves time for a second, wrong event to show up in the log.
    await pause(30);
    expect(log).toEqual(['connect', 'disconnect']);
    expect(socket.connected).toBe(false);
    if (end === 'end') expect(Buffer.concat(received).toString()).toBe('last words');
  }
});

// The ports are functions because this table is built before beforeEach has set the port. 70,000
// is above the highest possible port, 65,535, and names under "invalid" are reserved and never
// resolve.
test.each([
  ['a refused connection', '127.0.0.1', () => port, /ECONNREFUSED/],
  ['an impossible port', '127.0.0.1', () => 70_000, /port/i],
  ['an unknown name', 'nowhere.invalid', () => 80, /ENOTFOUND|EAI_AGAIN/],
])('%s is reported as one error', async (_, address, portOf, reason) => {
  const target = portOf();
  // Frees the port, so that the first case is refused; the other cases don't depend on it.
  await new Promise((done) => server.close(done));
  const { socket, log } = socketWithLog();
  socket.connect(address, target);
  await vi.waitUntil(() => log.length, maxWaitMs);
  await pause(30);
  expect(log).toEqual([expect.stringMatching(reason)]);
  expect(socket.connected).toBe(false);
});

test('a connection that takes too long is reported as one error', async () => {
  // A server that never gets to accept: once its short queue is full, the next connection hangs.
  const stuck = new Worker(
    `const { parentPort } = require('node:worker_threads');
    const server = require('node:net').createServer();
    server.listen({ port: 0, host: '127.0.0.1', backlog: 1 }, () => {
      parentPort.postMessage(server.address().port);
      Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0);
    });`,
    { eval: true },
  );
  // The worker sends its port first and then blocks its thread until it is terminated. The system
  // still queues connections for it, but none is accepted. In this thread, the wait would block
  // the test as well.
  const stuckPort = await new Promise<number>((done) => stuck.once('message', done));
  const others = Array.from({ length: 8 }, () => connect(stuckPort, '127.0.0.1').on('error', () => {}));
  await pause(50);
  const { socket, log } = socketWithLog();
  // In seconds, so the host gives up after 200 ms.
  socket.connectTimeout = 0.2;
  socket.connect('127.0.0.1', stuckPort);
  await vi.waitUntil(() => log.length, maxWaitMs);
  await pause(30);
  expect(log).toEqual(['error timeout']);
  for (const other of others) other.destroy();
  await stuck.terminate();
});

test('a socket that is closed before it was open reports nothing', async () => {
  const { socket, log } = socketWithLog();
  socket.connect('127.0.0.1', port);
  socket.close();
  // Long enough for the connection to have opened or failed, had it not been dropped.
  await pause(50);
  expect(log).toEqual([]);
});

test('a lost connection to the host closes all sockets once, and is opened again', async () => {
  const { log, peer, socket } = await openSocket();
  const gone = new Promise((done) => peer.once('close', done));
  // A peer that nobody reads from would not notice the end, and its close would never come.
  peer.resume();
  page.breakConnection();
  const { socket: late, log: lateLog } = socketWithLog();
  await vi.waitUntil(() => log.length > 1, maxWaitMs);
  // Connects after the loss has been noticed and before a new link is up, so it fails at once
  // instead of waiting.
  late.connect('127.0.0.1', port);
  await vi.waitUntil(() => lateLog.length, maxWaitMs);
  expect([log, lateLog]).toEqual([['connect', 'disconnect'], ['error no host']]);
  expect(socket.connected).toBe(false);
  // The host, too, has to drop its connection to the server when the page is gone.
  await gone;
  // While there is no link, openSocket fails on its check of the log, and is tried again every 200
  // ms until the link is back.
  await vi.waitFor(openSocket, { timeout: maxWaitMs, interval: 200 });
});
