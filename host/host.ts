import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { WebSocketServer } from 'ws';
import { Gate } from './gate.ts';
import { serveLink } from './pageLink.ts';
import { Program } from './program.ts';
import { reasonOf } from './reason.ts';
import { servicesOf } from './services.ts';
import { Storage } from './storage.ts';
import { PathRefused, WritableRoot } from './writableRoot.ts';

export interface HostOptions {
  port?: number;
  /** The installed program: the built client and what ships with it. */
  program: string;
  /** Where the page may write. */
  root: string;
  /** What the client starts with: servers, addresses, modes. */
  settings: Record<string, unknown>;
  /** An invitation has been used up. */
  opened?(): void;
}

export interface Host {
  /** Opens the game in one browser; each time another. */
  readonly url: string;
  close(): Promise<void>;
}

/** Beside the page: serves it, and gives it what a phone gives an app and a browser does not. */
export async function startHost({
  port = 0,
  program: folder,
  root: own,
  settings,
  opened,
}: HostOptions): Promise<Host> {
  const gate = new Gate();
  const root = await WritableRoot.open(own);
  const storage = await Storage.open(root);
  const program = await Program.open(folder, root, storage);
  const services = servicesOf(root, storage, program);
  const pages = new WebSocketServer({ noServer: true });

  const start = async () => {
    const [files, installed] = await Promise.all([root.index(), program.sizes()]);
    return { settings, storage: storage.values, files, program: installed };
  };

  async function answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const url = new URL(request.url ?? '/', 'http://127.0.0.1');
    if (gate.opens(request, url)) {
      gate.welcome(response);
      opened?.();
      return;
    }
    if (!gate.admits(request)) {
      refuse(response, 403, 'Open the game from the address that its start has printed.');
      return;
    }
    const path = decodeURIComponent(url.pathname).slice(1);
    if (path.startsWith(writtenFiles)) await program.serveWritten(path.slice(writtenFiles.length), response);
    else await program.serve(path || 'index.html', response);
  }

  const server = createServer((request, response) => {
    answer(request, response).catch((error) => {
      if (response.headersSent) response.destroy();
      else refuse(response, error instanceof PathRefused || error instanceof URIError ? 400 : 500, reasonOf(error));
    });
  });
  server.on('upgrade', (request, socket, head) => {
    if (!gate.admits(request)) {
      socket.end('HTTP/1.1 403 Forbidden\r\nconnection: close\r\n\r\n');
      return;
    }
    pages.handleUpgrade(request, socket, head, (page) => serveLink(page, services, start()));
  });
  await new Promise<void>((done, failed) => server.once('error', failed).listen(port, '127.0.0.1', done));

  gate.port = (server.address() as AddressInfo).port;
  return {
    get url() {
      return gate.invite();
    },
    async close() {
      for (const page of pages.clients) page.terminate();
      server.closeAllConnections();
      await new Promise((done) => server.close(done));
    },
  };
}

/** Before the paths of the writable folder's own files; no installed file's begins like this. */
const writtenFiles = '-/files/';

function refuse(response: ServerResponse, status: number, reason: string): void {
  response.writeHead(status, { 'content-type': 'text/plain; charset=utf-8', 'cache-control': 'no-store' }).end(reason);
}
