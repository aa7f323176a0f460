import { service } from './hostLink';
import { post } from './mailbox';

type Done = (status: number, text: string) => void;
type Fail = (reason: string) => void;

interface Options {
  /** Seconds. */
  timeout?: number;
  type?: string;
}

function send(what: object, done: Done, fail: Fail): void {
  service('POST', 'request', {}, JSON.stringify(what))
    .then(async (response) => {
      const text = await response.text();
      post(() => done(Number(response.headers.get('x-status')), text));
    })
    .catch((error) => post(() => fail(String(error.message))));
}

/** Requests to any host, which a page could not make by itself. */
export const httpGet = (url: string, options: Options, done: Done, fail: Fail): void =>
  send({ url, ...options }, done, fail);

export const httpPost = (url: string, body: string, options: Options, done: Done, fail: Fail): void =>
  send({ url, method: 'POST', body, type: 'application/x-www-form-urlencoded', ...options }, done, fail);
