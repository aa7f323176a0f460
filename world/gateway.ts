import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';

type Answer = (query: URLSearchParams) => unknown;

/** The publisher's gateway: answers by name, each a JSON object with its state. */
export async function gateway(answers: Record<string, Answer>, port = 0): Promise<{ url: string; close(): void }> {
  const server = createServer((request, response) => {
    const url = new URL(request.url ?? '/', 'http://localhost');
    const name = url.pathname.slice(1);
    const answer = Object.hasOwn(answers, name) ? answers[name] : null;
    response.writeHead(answer ? 200 : 404, { 'content-type': 'application/json' });
    response.end(JSON.stringify(answer ? answer(url.searchParams) : { state: 1 }));
  });
  await new Promise<void>((done, failed) => server.once('error', failed).listen(port, '127.0.0.1', done));
  return {
    url: `http://127.0.0.1:${(server.address() as AddressInfo).port}/`,
    close() {
      server.closeAllConnections();
      server.close();
    },
  };
}
