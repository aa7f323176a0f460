import type { IncomingMessage } from 'node:http';
import { text } from 'node:stream/consumers';
import { type HttpServer, serveHttp } from './httpServer.ts';

/** What the gateway knows, by the requests' names: each answer is a JSON object with its state, 0 for success. */
export type GatewayAnswers = Record<string, (query: URLSearchParams) => unknown>;

const maxBytes = 10_000;

/** Passwords are posted, since addresses end up in logs. */
async function formOf(request: IncomingMessage): Promise<URLSearchParams> {
  if (!(Number(request.headers['content-length']) <= maxBytes)) throw new Error('too long a request');
  return new URLSearchParams(await text(request));
}

/** True for requests of web pages. Clients ask through their hosts, which don't send these headers. */
const isPage = ({ headers: { origin, 'sec-fetch-site': site = 'none' } }: IncomingMessage) =>
  !!origin || site !== 'none';

/** The publisher's gateway, which every client asks before it knows any other server. */
export const gateway = (answers: GatewayAnswers, port = 0): Promise<HttpServer> =>
  serveHttp(async ({ pathname, searchParams }, request) => {
    const name = pathname.slice(1);
    if (!Object.hasOwn(answers, name)) return null;
    if (isPage(request)) return { status: 403, body: '' };
    const query = request.method === 'POST' ? await formOf(request) : searchParams;
    return { type: 'application/json', body: JSON.stringify(await answers[name](query)) };
  }, port);
