import { createReadStream } from 'node:fs';
import { readdir, realpath, stat } from 'node:fs/promises';
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join, relative, sep } from 'node:path';
import { WebSocketServer } from 'ws';
import { Gate } from './gate.ts';
import { download, type OutsideRequest, request } from './outside.ts';
import { Storage } from './storage.ts';
import { serveSockets } from './tcpSockets.ts';
import { PathRefused, WritableRoot } from './writableRoot.ts';

export interface HostOptions {
  port?: number;
  /** The installed program: the built client and what ships with it. */
  program: string;
  /** Where the page may write. */
  root: string;
  /** What the client starts with: servers, addresses, modes. */
  settings: Record<string, unknown>;
}

export interface Host {
  url: string;
  close(): Promise<void>;
}

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.json': 'application/json',
  '.css': 'text/css',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.svg': 'image/svg+xml',
  '.mp3': 'audio/mpeg',
  '.ttf': 'font/ttf',
  '.woff2': 'font/woff2',
};

const largestBody = 64 << 20;

async function bodyOf(incoming: IncomingMessage): Promise<Buffer> {
  const parts: Buffer[] = [];
  let length = 0;
  for await (const part of incoming) {
    length += part.length;
    if (length > largestBody) throw new Error('the body is too large');
    parts.push(part);
  }
  return Buffer.concat(parts);
}

async function listing(folder: string, base = folder, found: Record<string, number> = {}) {
  for (const entry of await readdir(folder, { withFileTypes: true })) {
    const path = join(folder, entry.name);
    if (entry.isDirectory()) await listing(path, base, found);
    else found[relative(base, path).split(sep).join('/')] = (await stat(path)).size;
  }
  return found;
}

/** Beside the page: serves it, and gives it what a phone gives an app and a browser does not. */
export async function startHost({ port = 0, program, root: folder, settings }: HostOptions): Promise<Host> {
  const gate = new Gate();
  const root = await WritableRoot.open(folder);
  const storage = await Storage.open(root);
  const programFolder = await realpath(program);
  const pages = new WebSocketServer({ noServer: true, maxPayload: 8 << 20 });

  const send = (response: ServerResponse, status: number, body: Buffer | string = '', type = 'text/plain') => {
    response.writeHead(status, { 'content-type': type, 'cache-control': 'no-store' }).end(body);
  };
  const json = (response: ServerResponse, value: unknown) =>
    send(response, 200, JSON.stringify(value), 'application/json');

  const services: Record<string, (query: URLSearchParams, incoming: IncomingMessage, to: ServerResponse) => unknown> = {
    'GET start': async (_query, _incoming, to) =>
      json(to, {
        settings,
        storage: storage.values,
        files: await root.index(),
        program: await listing(programFolder),
      }),
    'PUT storage': async (query, incoming, to) => {
      await storage.set(query.get('key') ?? '', (await bodyOf(incoming)).toString());
      send(to, 204);
    },
    'DELETE storage': async (query, _incoming, to) => {
      await storage.set(query.get('key') ?? '', null);
      send(to, 204);
    },
    'PUT file': async (query, incoming, to) =>
      json(to, await root.writeBytes(query.get('path') ?? '', await bodyOf(incoming))),
    'DELETE file': async (query, _incoming, to) => {
      await root.remove(query.get('path') ?? '');
      send(to, 204);
    },
    'POST merge': async (query, _incoming, to) => {
      await root.merge(query.get('from') ?? '', query.get('into') ?? '');
      json(to, await root.index());
    },
    'PUT folder': async (query, _incoming, to) => {
      await root.createFolder(query.get('path') ?? '');
      send(to, 204);
    },
    'POST request': async (_query, incoming, to) => {
      const { status, body } = await request(JSON.parse((await bodyOf(incoming)).toString()) as OutsideRequest);
      to.writeHead(200, { 'x-status': status, 'content-type': 'application/octet-stream' }).end(body);
    },
    // Progress comes as lines while the answer is open; the last line tells the size or what went wrong.
    'POST download': async (_query, incoming, to) => {
      const what = JSON.parse((await bodyOf(incoming)).toString());
      to.writeHead(200, { 'content-type': 'application/x-ndjson' });
      let told = 0;
      try {
        const size = await download(root, what, (received, total) => {
          const now = Date.now();
          if (now - told < 50) return;
          told = now;
          to.write(`${JSON.stringify({ received, total })}\n`);
        });
        to.end(`${JSON.stringify({ size })}\n`);
      } catch (error) {
        to.end(`${JSON.stringify({ failure: reasonOf(error) })}\n`);
      }
    },
  };

  /** A program file, from the last update if that has it, else as installed. */
  async function serveProgram(path: string, response: ServerResponse): Promise<void> {
    const updated = storage.values.HotUpdateStoragePath;
    if (updated) {
      const found = await root.stream(join(updated, path)).catch(() => null);
      if (found) {
        response.writeHead(200, headersOf(path, found.size));
        found.body.pipe(response);
        return;
      }
    }
    const place = await realpath(join(programFolder, path)).catch(() => null);
    const found = place?.startsWith(programFolder + sep) ? await stat(place) : null;
    if (!place || !found?.isFile()) {
      send(response, 404, 'not found');
      return;
    }
    response.writeHead(200, headersOf(path, found.size));
    createReadStream(place).pipe(response);
  }

  async function answer(incoming: IncomingMessage, response: ServerResponse): Promise<void> {
    const url = new URL(incoming.url ?? '/', 'http://127.0.0.1');
    if (gate.isOwnAddress(incoming) && url.pathname === '/' && gate.hasKey(url)) {
      response.writeHead(302, { location: '/', 'set-cookie': gate.cookie, 'referrer-policy': 'no-referrer' }).end();
      return;
    }
    if (!gate.admits(incoming)) {
      send(response, 403, 'Open the game from the address that its start has printed.');
      return;
    }
    const path = decodeURIComponent(url.pathname).slice(1);
    if (path.startsWith('-/files/')) {
      const own = path.slice('-/files/'.length);
      const { size, body } = await root.stream(own);
      response.writeHead(200, headersOf(own, size));
      body.pipe(response);
    } else if (path.startsWith('-/')) {
      const service = services[`${incoming.method} ${path.slice(2)}`];
      if (service) await service(url.searchParams, incoming, response);
      else send(response, 404, 'no such service');
    } else await serveProgram(path || 'index.html', response);
  }

  const server = createServer((incoming, response) => {
    answer(incoming, response).catch((error) => {
      if (response.headersSent) response.destroy();
      else if (error instanceof PathRefused) send(response, 400, `outside the folder: ${error.message}`);
      else if (error?.code === 'ENOENT') send(response, 404, 'not found');
      else send(response, 502, reasonOf(error));
    });
  });
  server.on('upgrade', (incoming, socket, head) => {
    if (gate.admits(incoming)) pages.handleUpgrade(incoming, socket, head, serveSockets);
    else socket.end('HTTP/1.1 403 Forbidden\r\n\r\n');
  });
  await new Promise<void>((done, failed) => server.once('error', failed).listen(port, '127.0.0.1', done));

  return {
    url: gate.open((server.address() as AddressInfo).port),
    async close() {
      for (const page of pages.clients) page.terminate();
      server.closeAllConnections();
      await new Promise((done) => server.close(done));
    },
  };
}

const headersOf = (path: string, size: number) => ({
  'content-type': types[extname(path)] ?? 'application/octet-stream',
  'content-length': size,
  // After an update the same name holds another file.
  'cache-control': 'no-store',
});

const reasonOf = (error: unknown) =>
  String(
    (error as Error)?.cause instanceof Error ? ((error as Error).cause as Error).message : (error as Error)?.message,
  );
