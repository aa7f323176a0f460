import { randomBytes } from 'node:crypto';
import { linkSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';

/** Longer than a program that has just begun is deaf. */
const patience = 60_000;

/** Whoever has the folder tells only those who have read there where to ask; null if he is gone. */
async function ask(place: string): Promise<string | null> {
  try {
    const address = readFileSync(place, 'utf8');
    const secret = address.slice(address.lastIndexOf('/') + 1);
    const answer = await (await fetch(address, { signal: AbortSignal.timeout(patience) })).text();
    // Somebody else may have got his port.
    return answer.startsWith(secret) ? answer.slice(secret.length) : null;
  } catch {
    return null;
  }
}

export interface Claim {
  /** What the program that has the folder already tells; null when it is ours now. */
  other: string | null;
  /** What is told to whoever else wants the folder, each time anew. */
  tell(answer: () => string): void;
  release(): void;
}

/**
 * Two programs in one folder would write over each other: the second one to come finds the first. Claims lie in the folder
 * itself and are numbered; the last one counts, and a number is given once, so that of all who find that its owner is gone
 * only one follows him.
 */
export async function claim(folder: string): Promise<Claim> {
  const place = join(folder, '.host', 'claims');
  mkdirSync(place, { recursive: true, mode: 0o700 });
  const numbers = () => readdirSync(place).map(Number).filter(Boolean);
  const last = () => Math.max(0, ...numbers());

  const secret = randomBytes(16).toString('hex');
  let answer = () => '';
  const server = createServer(({ url }, response) => {
    response.setHeader('connection', 'close');
    response.end(url === `/${secret}` ? secret + answer() : '');
  });
  await new Promise<void>((done, failed) => server.once('error', failed).listen(0, '127.0.0.1', done));
  server.unref();
  const release = () => void server.close();
  // Nobody finds a number without its address.
  const own = join(place, secret);
  writeFileSync(own, `http://127.0.0.1:${(server.address() as AddressInfo).port}/${secret}`, { mode: 0o600 });
  try {
    for (;;) {
      const before = last();
      const other = before ? await ask(join(place, String(before))) : null;
      if (other !== null) {
        release();
        return { other, tell() {}, release() {} };
      }
      if (!follow(own, join(place, String(before + 1))) || last() > before + 1) continue;
      for (const number of numbers()) if (number <= before) rmSync(join(place, String(number)), { force: true });
      return { other: null, tell: (now) => (answer = now), release };
    }
  } finally {
    rmSync(own, { force: true });
  }
}

/** False if somebody else was faster. */
function follow(own: string, place: string): boolean {
  try {
    linkSync(own, place);
    return true;
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'EEXIST') return false;
    throw error;
  }
}
