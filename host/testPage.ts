import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { WebSocket } from 'ws';
import { files } from '#platform/files';
import { hostLink } from '#platform/hostLink';
import { drain } from '#platform/mailbox';
import { storage } from '#platform/storage';
import { type Host, startHost } from './host.ts';

export interface TestPage {
  host: Host;
  /** Holds the writable folder "own" and the installed "program". */
  folder: string;
  cookie: string;
  /** Bytes that the page has handed to the link. */
  sent: () => number;
  /** Stops and starts the page's reading of the link. */
  hold(isHeld: boolean): void;
  /** Breaks the link off, as a crash would. */
  breakOff(): void;
  reload(): Promise<void>;
  close(): Promise<void>;
}

/** The address's key for the cookie, as a browser trades them. */
export async function cookieOf(host: Host): Promise<string> {
  const answer = await fetch(host.url);
  return answer.headers.get('set-cookie')!.split(';')[0];
}

/** A host in a folder of its own, and this process in the place of its page, with a frame every few milliseconds. */
export async function openTestPage(installed: Record<string, string | Uint8Array> = {}): Promise<TestPage> {
  const folder = await mkdtemp(join(tmpdir(), 'host-'));
  for (const [path, content] of Object.entries({ 'index.html': 'the game', ...installed })) {
    await mkdir(dirname(join(folder, 'program', path)), { recursive: true });
    await writeFile(join(folder, 'program', path), content);
  }
  const host = await startHost({
    program: join(folder, 'program'),
    root: join(folder, 'own'),
    settings: { mode: 3 },
  });
  const cookie = await cookieOf(host);
  const { origin } = new URL(host.url);
  let link: WebSocket;
  let sent = 0;
  const { fetch } = globalThis;
  Object.assign(globalThis, {
    location: { origin },
    WebSocket: class extends WebSocket {
      constructor(url: string) {
        super(url, { headers: { cookie, origin } });
        link = this;
      }
      override send(data: any): void {
        sent += data.length;
        super.send(data);
      }
    },
    fetch: (url: string, options?: RequestInit) =>
      url.startsWith('/') ? fetch(origin + url, { ...options, headers: { cookie } }) : fetch(url, options),
  });
  const frames = setInterval(drain, 2);
  const load = async () => {
    const start = await hostLink.open();
    storage.open(start.storage);
    files.open(start.files, start.program);
  };
  await load();
  return {
    host,
    folder,
    cookie,
    sent: () => sent,
    hold: (isHeld) => (isHeld ? link.pause() : link.resume()),
    breakOff: () => link.terminate(),
    async reload() {
      const old = link;
      await load();
      old.close();
    },
    async close() {
      link.onclose = null;
      await host.close();
      clearInterval(frames);
      globalThis.fetch = fetch;
      // What was asked for last may still be written.
      await rm(folder, { recursive: true, maxRetries: 10 });
    },
  };
}
