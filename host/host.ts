import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { WebSocketServer } from 'ws';
import { hostVersion } from '../src/platform/hostProtocol.ts';
import { Gate } from './gate.ts';
import { PageFiles } from './pageFiles.ts';
import { serveLink } from './pageLink.ts';
import { reasonOf } from './reason.ts';
import { createServices } from './services.ts';
import { Storage } from './storage.ts';
import { PathRefused, WritableRoot } from './writableRoot.ts';

export interface HostOptions {
  port?: number;
  /** Holds the built client and the files that ship with it. */
  programFolder: string;
  writableFolder: string;
  /** Passed to the client at its start: servers, addresses, modes. They replace those that came with the program. */
  settings: Record<string, unknown>;
  onInvitationUsed?(): void;
  /** Called with each fault that a page reports, and with other lines for the log only. */
  onPageFault?(fault: string, isLogOnly: boolean): void;
}

/** The publisher's settings, which lie beside the program so that an update can bring others. */
export const settingsFile = 'settings.json';

export interface Host {
  /** Each read creates another invitation, which opens the game in one browser. */
  readonly newInvitationUrl: string;
  /** Number of connected pages. */
  readonly pageCount: number;
  close(): Promise<void>;
}

/** Starts the local server that serves the page, and gives it what browsers don't: files and TCP sockets. */
export async function startHost({
  port = 0,
  programFolder,
  writableFolder,
  settings,
  onInvitationUsed,
  onPageFault = () => {},
}: HostOptions): Promise<Host> {
  const gate = new Gate();
  const root = await WritableRoot.open(writableFolder);
  const storage = await Storage.open(root);
  const pageFiles = await PageFiles.open(programFolder, root, storage);
  const services = createServices(root, storage, pageFiles, onPageFault);
  const pageServer = new WebSocketServer({ noServer: true });

  const loadStartValues = async () => {
    const [files, program, version, publishedSettings] = await Promise.all([
      root.fileSizes(),
      pageFiles.installedFileSizes(),
      pageFiles.version(),
      pageFiles.read(settingsFile),
    ]);
    const allSettings = { ...JSON.parse(String(publishedSettings ?? '{}')), ...settings };
    return { hostVersion, settings: allSettings, storage: storage.values, files, program, version };
  };

  async function handleRequest(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const url = new URL(request.url ?? '/', 'http://127.0.0.1');
    if (gate.redeemInvitation(request, url)) {
      await pageFiles.removeUselessUpdate();
      gate.sendSessionCookie(response);
      onInvitationUsed?.();
      return;
    }
    if (!gate.isAuthorized(request)) {
      refuse(response, 403, '这个地址已失效。请重新启动游戏，它会在浏览器中打开。');
      return;
    }
    const path = decodeURIComponent(url.pathname).slice(1);
    if (path.startsWith(writtenFilesPrefix))
      await pageFiles.serveWrittenFile(path.slice(writtenFilesPrefix.length), url.search.slice(1), response);
    else await pageFiles.serve(path || 'index.html', response);
  }

  const server = createServer((request, response) => {
    handleRequest(request, response).catch((error) => {
      const isRefused = error instanceof PathRefused || error instanceof URIError;
      if (!isRefused) console.error('A request of the page failed:', error);
      if (response.headersSent) response.destroy();
      else refuse(response, isRefused ? 400 : 500, reasonOf(error));
    });
  });
  server.on('upgrade', (request, socket, head) => {
    if (!gate.isAuthorized(request)) {
      // Without a listener, the error of a client that has gone would end the host.
      socket.on('error', () => {});
      socket.end('HTTP/1.1 403 Forbidden\r\nconnection: close\r\n\r\n');
      return;
    }
    pageServer.handleUpgrade(request, socket, head, (page) => serveLink(page, services, loadStartValues()));
  });
  await new Promise<void>((done, failed) => server.once('error', failed).listen(port, '127.0.0.1', done));

  gate.port = (server.address() as AddressInfo).port;
  return {
    get newInvitationUrl() {
      return gate.createInvitationUrl();
    },
    get pageCount() {
      return pageServer.clients.size;
    },
    async close() {
      for (const page of pageServer.clients) page.terminate();
      server.closeAllConnections();
      await new Promise((done) => server.close(done));
    },
  };
}

/** Begins the paths of files in the writable folder. No installed file's path begins like this. */
const writtenFilesPrefix = '-/files/';

function refuse(response: ServerResponse, status: number, reason: string): void {
  response.writeHead(status, { 'content-type': 'text/plain; charset=utf-8', 'cache-control': 'no-store' }).end(reason);
}
