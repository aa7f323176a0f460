import { randomBytes, timingSafeEqual } from 'node:crypto';
import type { IncomingMessage, ServerResponse } from 'node:http';

const newSecret = () => randomBytes(24).toString('base64url');

/**
 * Lets in the page that this start has opened and nobody else: another page in the same browser has neither the token
 * nor the right origin, and a name that was bent to this machine shows in the Host header.
 */
export class Gate {
  /** What a page keeps that was let in. */
  private readonly token = newSecret();
  /** They stand in addresses, which others may get to see: each opens once. */
  private readonly keys = new Set<string>();
  port = 0;

  /** An address to open, for one browser. */
  invite(): string {
    const key = newSecret();
    this.keys.add(key);
    return `${this.origin}/?key=${key}`;
  }

  private get origin(): string {
    return `http://127.0.0.1:${this.port}`;
  }

  /** Cookies know no ports, so that of another start must have another name. */
  private get cookieName(): string {
    return `jianghu${this.port}`;
  }

  private isToken(text: string | undefined): boolean {
    const given = Buffer.from(text ?? '');
    const own = Buffer.from(this.token);
    return given.length === own.length && timingSafeEqual(given, own);
  }

  private isForUs({ headers: { host, origin } }: IncomingMessage): boolean {
    return host === `127.0.0.1:${this.port}` && (!origin || origin === this.origin);
  }

  /** Whether somebody comes by an invitation, which is used up by that. */
  opens(request: IncomingMessage, url: URL): boolean {
    return this.isForUs(request) && url.pathname === '/' && this.keys.delete(url.searchParams.get('key') ?? '');
  }

  /** Gives the page its cookie, and takes the key out of the address bar. */
  welcome(response: ServerResponse): void {
    response
      .writeHead(200, {
        'content-type': 'text/html',
        'set-cookie': `${this.cookieName}=${this.token}; Path=/; HttpOnly; SameSite=Strict`,
        'cache-control': 'no-store',
        'referrer-policy': 'no-referrer',
      })
      // Not a redirect: after a link from elsewhere, the browser would follow that without the strict cookie.
      .end("<!doctype html><script>location.replace('/')</script>");
  }

  admits(request: IncomingMessage): boolean {
    const { origin, cookie = '', 'sec-fetch-site': from = 'none' } = request.headers;
    if (!this.isForUs(request)) return false;
    // Pages of other local programs count as the same site, and get as far as here with the cookie.
    if (from !== 'none' && from !== 'same-origin') return false;
    // Only a page tells its origin when it wants more than to read.
    if (!origin && (request.method !== 'GET' || request.headers.upgrade)) return false;
    const own = cookie.split(/; */).find((part) => part.startsWith(`${this.cookieName}=`));
    return this.isToken(own?.slice(this.cookieName.length + 1));
  }
}
