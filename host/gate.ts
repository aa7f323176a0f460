import { randomBytes, timingSafeEqual } from 'node:crypto';
import type { IncomingMessage } from 'node:http';

/**
 * Lets in the page that this start has opened and nobody else: another page in the same browser has neither the token
 * nor the right origin, and a name that was bent to this machine shows in the Host header.
 */
export class Gate {
  private readonly token = randomBytes(24).toString('base64url');
  private port = 0;

  /** The address to open; its key is exchanged for a cookie at once and leaves the address bar. */
  open(port: number): string {
    this.port = port;
    return `${this.origin}/?key=${this.token}`;
  }

  private get origin(): string {
    return `http://127.0.0.1:${this.port}`;
  }

  private get cookieName(): string {
    return `jianghu${this.port}`;
  }

  get cookie(): string {
    return `${this.cookieName}=${this.token}; Path=/; HttpOnly; SameSite=Strict`;
  }

  private isToken(text: string | null | undefined): boolean {
    const given = Buffer.from(text ?? '');
    const own = Buffer.from(this.token);
    return given.length === own.length && timingSafeEqual(given, own);
  }

  hasKey(url: URL): boolean {
    return this.isToken(url.searchParams.get('key'));
  }

  isOwnAddress(request: IncomingMessage): boolean {
    return request.headers.host === `127.0.0.1:${this.port}`;
  }

  admits(request: IncomingMessage): boolean {
    const { origin, cookie = '' } = request.headers;
    if (!this.isOwnAddress(request) || (origin && origin !== this.origin)) return false;
    // Only the page itself tells its origin when it changes something.
    if (!origin && (request.method !== 'GET' || request.headers.upgrade)) return false;
    const own = cookie.split(/; */).find((part) => part.startsWith(`${this.cookieName}=`));
    return this.isToken(own?.slice(this.cookieName.length + 1));
  }
}
