import { createHash } from 'node:crypto';
import { createReadStream, createWriteStream } from 'node:fs';
import { stat } from 'node:fs/promises';
import { pipeline } from 'node:stream/promises';
import type { OutsideRequest, WantedFile } from '../src/platform/hostProtocol.ts';
import type { WritableRoot } from './writableRoot.ts';

/** Beyond them an answer has no end: one that is read at once, and one that becomes a file. */
const most = { text: 16 << 20, file: 1 << 30 };

async function* upTo(bytes: number, parts: AsyncIterable<Uint8Array>): AsyncGenerator<Uint8Array> {
  let received = 0;
  for await (const part of parts) {
    received += part.length;
    if (received > bytes) throw new Error(`the answer is longer than ${bytes} bytes`);
    yield part;
  }
}

function ask({ url, method = 'GET', body, type }: OutsideRequest, signal: AbortSignal): Promise<Response> {
  if (!/^https?:\/\//i.test(url)) throw new Error(`${url} is no web address`);
  return fetch(url, { method, body, headers: type ? { 'content-type': type } : {}, signal });
}

const bodyOf = ({ body }: Response) => (body ?? []) as unknown as AsyncIterable<Uint8Array>;

/** A request to another host, which the page itself could not make. */
export async function request(what: OutsideRequest): Promise<{ status: number; text: string }> {
  const answer = await ask(what, AbortSignal.timeout((what.timeout ?? 10) * 1000));
  const parts: Uint8Array[] = [];
  for await (const part of upTo(most.text, bodyOf(answer))) parts.push(part);
  return { status: answer.status, text: Buffer.concat(parts).toString() };
}

/** What an interrupted update has brought already need not come again. */
async function isThere(place: string, digest: string): Promise<boolean> {
  const hash = createHash('sha256');
  return pipeline(createReadStream(place), hash).then(
    () => hash.digest('hex') === digest,
    () => false,
  );
}

/** What the server says that it sends; only of what wasn't packed for the way. */
function announced({ headers }: Response): string | undefined {
  const [, digest] = /sha-256=:([^:]+):/.exec(headers.get('repr-digest') ?? '') ?? [];
  return digest && !headers.has('content-encoding') ? Buffer.from(digest, 'base64').toString('hex') : undefined;
}

/** Fetches a file into the writable folder. What is short, altered, or an error page, never becomes a file. */
export async function download(
  root: WritableRoot,
  { url, path, timeout = 30, digest }: WantedFile,
  progress: (received: number, total: number) => void = () => {},
  stop = new AbortController(),
): Promise<number> {
  const place = await root.place(path);
  if (digest && root.digestOf(place) && (await isThere(place, digest))) return (await stat(place)).size;
  const { signal } = stop;
  // The time-out watches for silence: a large file may take as long as it goes on arriving.
  const timer = setTimeout(() => stop.abort(new Error('timeout')), timeout * 1000);
  try {
    return await root.write(path, async (unfinished) => {
      const answer = await ask({ url }, signal);
      if (!answer.ok) throw new Error(`${answer.status} ${answer.statusText}`.trim());
      // A network that wants a login first answers everything with its page.
      const isPage = answer.headers.get('content-type')?.startsWith('text/html');
      if (isPage && !path.endsWith('.html')) throw new Error('a web page came in place of the file');
      // What was packed for the way has another length than announced.
      const isPacked = answer.headers.has('content-encoding');
      const total = isPacked ? 0 : Number(answer.headers.get('content-length') ?? 0);
      const wanted = digest ?? announced(answer);
      const hash = createHash('sha256');
      let received = 0;
      const watch = async function* (parts: AsyncIterable<Uint8Array>) {
        for await (const part of parts) {
          timer.refresh();
          received += part.length;
          hash.update(part);
          progress(received, total);
          yield part;
        }
      };
      await pipeline(upTo(most.file, bodyOf(answer)), watch, createWriteStream(unfinished), { signal });
      if (total && received !== total) throw new Error(`${received} of ${total} bytes`);
      const found = hash.digest('hex');
      if (wanted && found !== wanted) throw new Error('the file is not the one that was announced');
      return found;
    });
  } catch (error) {
    // An aborted pipeline says only that it was aborted.
    throw signal.aborted ? signal.reason : error;
  } finally {
    clearTimeout(timer);
  }
}
