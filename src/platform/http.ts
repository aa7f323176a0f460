import { callHost } from './hostLink';
import type { OutsideRequest } from './hostProtocol';

type Done = (status: number, text: string) => void;
type Fail = (reason: string) => void;

interface Options {
  /** Seconds for the whole answer. */
  timeout?: number;
  /** The body's content type. */
  type?: string;
}

const send = (request: OutsideRequest, done: Done, fail: Fail): void =>
  callHost('request', [request], { done: ({ status, text }) => done(status, text), fail });

/** Requests to any host, which a page could not make by itself. */
export const httpGet = (url: string, options: Options, done: Done, fail: Fail): void =>
  send({ url, ...options }, done, fail);

export const httpPost = (url: string, body: string, options: Options, done: Done, fail: Fail): void =>
  send({ url, method: 'POST', body, type: 'application/x-www-form-urlencoded', ...options }, done, fail);
