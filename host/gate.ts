import { randomBytes, timingSafeEqual } from 'node:crypto';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { redirectPage } from './openBrowser.mjs';

const newSecret = () => randomBytes(24).toString('base64url');

/**
 * Allows requests only from the page that this start has opened. Pages of other sites send no session cookie. Pages of
 * other programs on this machine do, but their origin is another one. DNS rebinding shows in the Host header.
 */
export class Gate {
  /** The value of the session cookie. */
  private readonly sessionToken = newSecret();
  /** Valid once each, since others may see the addresses that contain them. */
  private readonly invitationKeys = new Set<string>();
  port = 0;

  /** The address opens the game in one browser. */
  createInvitationUrl(): string {
    const key = newSecret();
    this.invitationKeys.add(key);
    return `${this.origin}/?key=${key}`;
  }

  private get origin(): string {
    return `http://127.0.0.1:${this.port}`;
  }

  /** Has the port in it, since cookies are shared between ports, and another host may be running. */
  private get cookieName(): string {
    return `jianghu${this.port}`;
  }

  private isSessionToken(text: string | undefined): boolean {
    const given = Buffer.from(text ?? '');
    const own = Buffer.from(this.sessionToken);
    return given.length === own.length && timingSafeEqual(given, own);
  }

  private isForThisHost({ headers: { host, origin } }: IncomingMessage): boolean {
    return host === `127.0.0.1:${this.port}` && (!origin || origin === this.origin);
  }

  /** Returns true if the request has a valid invitation key, which is then used up. */
  redeemInvitation(request: IncomingMessage, url: URL): boolean {
    return (
      this.isForThisHost(request) &&
      url.pathname === '/' &&
      this.invitationKeys.delete(url.searchParams.get('key') ?? '')
    );
  }

  /** Also removes the invitation key from the address bar. */
  sendSessionCookie(response: ServerResponse): void {
    response
      .writeHead(200, {
        'content-type': 'text/html',
        'set-cookie': `${this.cookieName}=${this.sessionToken}; Path=/; HttpOnly; SameSite=Strict`,
        'cache-control': 'no-store',
        'referrer-policy': 'no-referrer',
      })
      // Not a redirect: after a link from elsewhere, the browser would follow that without the strict cookie.
      .end(redirectPage('/'));
  }

  isAuthorized(request: IncomingMessage): boolean {
    const { origin, cookie = '', 'sec-fetch-site': fetchSite = 'none' } = request.headers;
    if (!this.isForThisHost(request)) return false;
    // Pages of other local programs count as the same site, so their requests have the cookie.
    if (fetchSite !== 'none' && fetchSite !== 'same-origin') return false;
    // Pages always send their origin with anything but a plain GET.
    if (!origin && (request.method !== 'GET' || request.headers.upgrade)) return false;
    const own = cookie.split(/; */).find((part) => part.startsWith(`${this.cookieName}=`));
    return this.isSessionToken(own?.slice(this.cookieName.length + 1));
  }
}
