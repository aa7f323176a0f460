import { createHash } from 'node:crypto';
import { createWriteStream } from 'node:fs';
import { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import type { WritableRoot } from './writableRoot.ts';

export interface OutsideRequest {
  url: string;
  method?: 'GET' | 'POST';
  body?: string;
  type?: string;
  /** Seconds without an answer. */
  timeout?: number;
}

const isWeb = (url: string) => /^https?:\/\//i.test(url);

async function ask({ url, method = 'GET', body, type }: OutsideRequest, signal: AbortSignal): Promise<Response> {
  if (!isWeb(url)) throw new Error('not a web address');
  return fetch(url, { method, body, headers: type ? { 'content-type': type } : {}, signal });
}

/** A request to another host, which the page itself could not make. */
export async function request(what: OutsideRequest): Promise<{ status: number; body: Buffer }> {
  const answer = await ask(what, AbortSignal.timeout((what.timeout ?? 10) * 1000));
  return { status: answer.status, body: Buffer.from(await answer.arrayBuffer()) };
}

export interface Wanted {
  url: string;
  path: string;
  /** Seconds without a byte. */
  timeout?: number;
  /** SHA-256 that the file must have, in hexadecimal digits. */
  digest?: string;
}

/** Fetches a file into the writable folder. What is short, altered, or an error page, never becomes a file. */
export async function download(
  root: WritableRoot,
  { url, path, timeout = 30, digest }: Wanted,
  progress: (received: number, total: number) => void,
): Promise<number> {
  const stop = new AbortController();
  // The time-out watches for silence: a large file may take as long as it goes on arriving.
  const silent = () => setTimeout(() => stop.abort(new Error('timeout')), timeout * 1000);
  let timer = silent();
  try {
    return await root.write(path, async (unfinished) => {
      const answer = await ask({ url }, stop.signal);
      if (!answer.ok || !answer.body) throw new Error(`${answer.status} ${url}`);
      const encoded = answer.headers.has('content-encoding');
      const total = encoded ? 0 : Number(answer.headers.get('content-length') ?? 0);
      let received = 0;
      const hash = createHash('sha256');
      const body = Readable.fromWeb(answer.body as Parameters<typeof Readable.fromWeb>[0]);
      body.on('data', (part: Buffer) => {
        clearTimeout(timer);
        timer = silent();
        received += part.length;
        hash.update(part);
        progress(received, total);
      });
      await pipeline(body, createWriteStream(unfinished), { signal: stop.signal });
      if (total && received !== total) throw new Error(`${received} of ${total} bytes of ${url}`);
      if (digest && hash.digest('hex') !== digest) throw new Error(`wrong digest of ${url}`);
    });
  } finally {
    clearTimeout(timer);
  }
}
