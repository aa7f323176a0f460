import { createHash } from 'node:crypto';
import { createReadStream, createWriteStream } from 'node:fs';
import { stat } from 'node:fs/promises';
import { pipeline } from 'node:stream/promises';
import type { DownloadRequest, OutsideRequest } from '../src/platform/hostProtocol.ts';
import type { WritableRoot } from './writableRoot.ts';

/** The greatest length of an answer that is read into memory, and of one that is written to a file. */
const maxBytes = { text: 16 << 20, file: 1 << 30 };

async function* limitLength(limit: number, parts: AsyncIterable<Uint8Array>): AsyncGenerator<Uint8Array> {
  let received = 0;
  for await (const part of parts) {
    received += part.length;
    if (received > limit) throw new Error(`the answer is longer than ${limit} bytes`);
    yield part;
  }
}

function fetchAnswer({ url, method = 'GET', body, type }: OutsideRequest, signal: AbortSignal): Promise<Response> {
  if (!/^https?:\/\//i.test(url)) throw new Error(`${url} is no web address`);
  const send = () => fetch(url, { method, body, headers: type ? { 'content-type': type } : {}, signal });
  return send().catch((error) => {
    // The server may just have closed the idle connection that was used again.
    if (method === 'GET' && error.cause?.code === 'UND_ERR_SOCKET') return send();
    throw error;
  });
}

const bodyOf = ({ body }: Response) => (body ?? []) as unknown as AsyncIterable<Uint8Array>;

/** A request to another host, which the page itself could not make. */
export async function request(options: OutsideRequest): Promise<{ status: number; text: string }> {
  const answer = await fetchAnswer(options, AbortSignal.timeout((options.timeout ?? 10) * 1000));
  const parts: Uint8Array[] = [];
  for await (const part of limitLength(maxBytes.text, bodyOf(answer))) parts.push(part);
  return { status: answer.status, text: Buffer.concat(parts).toString() };
}

/** Lets an interrupted update skip the files that it has already downloaded. */
async function hasDigest(fullPath: string, digest: string): Promise<boolean> {
  const hash = createHash('sha256');
  return pipeline(createReadStream(fullPath), hash).then(
    () => hash.digest('hex') === digest,
    () => false,
  );
}

/** The digest in the answer's headers; undefined for a compressed answer, since it is that of the compressed data. */
function announcedDigest({ headers }: Response): string | undefined {
  const [, digest] = /sha-256=:([^:]+):/.exec(headers.get('repr-digest') ?? '') ?? [];
  return digest && !headers.has('content-encoding') ? Buffer.from(digest, 'base64').toString('hex') : undefined;
}

/** Downloads a file into the writable folder. Writes nothing if the answer is incomplete, altered or an error page. */
export async function download(
  root: WritableRoot,
  { url, path, timeout = 30, digest }: DownloadRequest,
  progress: (received: number, total: number) => void = () => {},
  controller = new AbortController(),
): Promise<number> {
  const fullPath = await root.resolvePath(path);
  if (digest && root.savedDigestOf(fullPath) && (await hasDigest(fullPath, digest))) return (await stat(fullPath)).size;
  const { signal } = controller;
  // The timeout is for the time without data: a large file may take longer.
  const timer = setTimeout(() => controller.abort(new Error('timeout')), timeout * 1000);
  try {
    return await root.write(path, async (unfinished) => {
      const answer = await fetchAnswer({ url }, signal);
      if (!answer.ok) throw new Error(`${answer.status} ${answer.statusText}`.trim());
      // A network that requires a login first answers every request with its login page.
      const isPage = answer.headers.get('content-type')?.startsWith('text/html');
      if (isPage && !path.endsWith('.html')) throw new Error('a web page came in place of the file');
      // Of a compressed answer, the header has the compressed length.
      const isPacked = answer.headers.has('content-encoding');
      const total = isPacked ? 0 : Number(answer.headers.get('content-length') ?? 0);
      const expectedDigest = digest ?? announcedDigest(answer);
      const hash = createHash('sha256');
      let received = 0;
      const countBytes = async function* (parts: AsyncIterable<Uint8Array>) {
        for await (const part of parts) {
          timer.refresh();
          received += part.length;
          hash.update(part);
          progress(received, total);
          yield part;
        }
      };
      await pipeline(limitLength(maxBytes.file, bodyOf(answer)), countBytes, createWriteStream(unfinished), { signal });
      if (total && received !== total) throw new Error(`${received} of ${total} bytes`);
      const receivedDigest = hash.digest('hex');
      if (expectedDigest && receivedDigest !== expectedDigest)
        throw new Error('the file is not the one that was announced');
      return receivedDigest;
    });
  } catch (error) {
    // An aborted pipeline says only that it was aborted.
    throw signal.aborted ? signal.reason : error;
  } finally {
    clearTimeout(timer);
  }
}
