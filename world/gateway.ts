import { type HttpServer, serveHttp } from './httpServer.ts';

/** What the gateway knows, by the requests' names: each answer is a JSON object with its state, 0 for success. */
export type GatewayAnswers = Record<string, (query: URLSearchParams) => unknown>;

/** The publisher's gateway, which every client asks before it knows any other server. */
export const gateway = (answers: GatewayAnswers, port = 0): Promise<HttpServer> =>
  serveHttp(async ({ pathname, searchParams }) => {
    const name = pathname.slice(1);
    if (!Object.hasOwn(answers, name)) return null;
    return { type: 'application/json', body: JSON.stringify(await answers[name](searchParams)) };
  }, port);
