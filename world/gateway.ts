import type { IncomingMessage } from 'node:http';
import { text } from 'node:stream/consumers';
import { type HttpServer, serveHttp } from './httpServer.ts';

/** Answers by the names of the requests. Each is a JSON object; its `state` is 0 for success. */
export type GatewayAnswers = Record<string, (query: URLSearchParams) => unknown>;

const maxFormBytes = 10_000;

/** Passwords are sent in the body of a POST request, since addresses end up in logs. */
async function formOf(request: IncomingMessage): Promise<URLSearchParams> {
  if (!(Number(request.headers['content-length']) <= maxFormBytes)) throw new Error('too long a request');
  return new URLSearchParams(await text(request));
}

/** True for requests of web pages. Clients ask through their hosts, which don't send these headers. */
const isPage = ({ headers: { origin, 'sec-fetch-site': site = 'none' } }: IncomingMessage) =>
  !!origin || site !== 'none';

/** Starts the publisher's gateway: clients ask it for the addresses of all other servers. */
export const gateway = (answers: GatewayAnswers, port = 0): Promise<HttpServer> =>
  serveHttp(async ({ pathname, searchParams }, request) => {
    const name = pathname.slice(1);
    if (!Object.hasOwn(answers, name)) return null;
    if (isPage(request)) return { status: 403, body: '' };
    const query = request.method === 'POST' ? await formOf(request) : searchParams;
    return { type: 'application/json', body: JSON.stringify(await answers[name](query)) };
  }, port);
