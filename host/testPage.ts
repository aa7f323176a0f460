import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { WebSocket } from 'ws';
import { runPosted } from '#platform/callbackQueue';
import { files } from '#platform/files';
import { hostLink } from '#platform/hostLink';
import { storage } from '#platform/storage';
import { type Host, startHost } from './host.ts';

export interface TestPage {
  host: Host;
  /** Holds the writable folder "own" and the installed "program". */
  folder: string;
  cookie: string;
  /** Number of bytes that the page has sent over the link. */
  sentBytes: () => number;
  pauseReading(isPaused: boolean): void;
  /** Ends the link as a crash would. */
  breakConnection(): void;
  reload(): Promise<void>;
  close(): Promise<void>;
}

/** Opens the host's invitation like a browser, and returns the session cookie. */
export async function fetchCookie(host: Host): Promise<string> {
  const answer = await fetch(host.newInvitationUrl);
  return answer.headers.get('set-cookie')!.split(';')[0];
}

/** Starts a host in a temporary folder, and lets this process act as its page, with a frame every few milliseconds. */
export async function openTestPage(installed: Record<string, string | Uint8Array> = {}): Promise<TestPage> {
  const folder = await mkdtemp(join(tmpdir(), 'host-'));
  for (const [path, content] of Object.entries({ 'index.html': 'the game', ...installed })) {
    await mkdir(dirname(join(folder, 'program', path)), { recursive: true });
    await writeFile(join(folder, 'program', path), content);
  }
  const host = await startHost({
    programFolder: join(folder, 'program'),
    writableFolder: join(folder, 'own'),
    settings: { mode: 3 },
  });
  const cookie = await fetchCookie(host);
  const { origin } = new URL(host.newInvitationUrl);
  let link: WebSocket;
  let sentBytes = 0;
  const { fetch } = globalThis;
  Object.assign(globalThis, {
    location: { origin },
    WebSocket: class extends WebSocket {
      constructor(url: string) {
        super(url, { headers: { cookie, origin } });
        link = this;
      }
      override send(data: any): void {
        sentBytes += data.length;
        super.send(data);
      }
    },
    fetch: (url: string, options?: RequestInit) =>
      url.startsWith('/') ? fetch(origin + url, { ...options, headers: { cookie } }) : fetch(url, options),
  });
  const frames = setInterval(runPosted, 2);
  const load = async () => {
    const start = await hostLink.open();
    storage.open(start.storage);
    files.open(start.files, start.program);
  };
  await load();
  /** Waits until the settings are saved. `storage` would wait forever for answers that the page's end cuts off. */
  const saveSettings = () => new Promise<void>((done) => storage.flush(done));
  return {
    host,
    folder,
    cookie,
    sentBytes: () => sentBytes,
    pauseReading: (isPaused) => (isPaused ? link.pause() : link.resume()),
    breakConnection: () => link.terminate(),
    async reload() {
      await saveSettings();
      const old = link;
      await load();
      old.close();
    },
    async close() {
      await saveSettings();
      link.onclose = null;
      await host.close();
      clearInterval(frames);
      globalThis.fetch = fetch;
      // The last writes may still be running.
      await rm(folder, { recursive: true, maxRetries: 10 });
    },
  };
}
