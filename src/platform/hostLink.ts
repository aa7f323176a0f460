import { log, logError } from './log';
import { post } from './mailbox';

/** What the host tells the page when it starts. */
export interface StartValues {
  settings: Record<string, any>;
  storage: Record<string, string>;
  files: Record<string, number>;
  program: Record<string, number>;
}

export interface SocketEvents {
  event(name: 'connect' | 'disconnect' | 'error', reason?: string): void;
  data(bytes: Uint8Array): void;
}

const owners = new Map<number, SocketEvents>();
let link: WebSocket | null = null;
let nextId = 1;
let isLost = false;

/** Calls one of the host's services; a refusal or a lost host is an exception. */
export async function service(method: string, name: string, query = {}, body?: BodyInit): Promise<Response> {
  const response = await fetch(`/-/${name}?${new URLSearchParams(query)}`, { method, body });
  if (!response.ok) throw new Error(`${response.status} ${await response.text()}`);
  return response;
}

export async function openHostLink(): Promise<StartValues> {
  const start = (await (await service('GET', 'start')).json()) as StartValues;
  await connect();
  return start;
}

function connect(): Promise<void> {
  return new Promise((done, failed) => {
    const socket = new WebSocket(`${location.origin.replace(/^http/, 'ws')}/-/sockets`);
    socket.binaryType = 'arraybuffer';
    socket.onopen = () => {
      link = socket;
      if (isLost) log('the host is back');
      isLost = false;
      done();
    };
    socket.onmessage = ({ data }) => post(() => receive(data));
    socket.onclose = () => {
      failed(new Error('no host'));
      if (link !== socket) return;
      link = null;
      post(lost);
    };
  });
}

function receive(data: string | ArrayBuffer): void {
  if (typeof data === 'string') {
    const { id, event, reason } = JSON.parse(data);
    const owner = owners.get(id);
    if (event !== 'connect') owners.delete(id);
    owner?.event(event, reason);
  } else owners.get(new DataView(data).getUint32(0, true))?.data(new Uint8Array(data, 4));
}

/** Without the host there is no network; every open connection ends, and the host is looked for again. */
function lost(): void {
  if (!isLost) logError('the host process is gone; looking for it again');
  isLost = true;
  const ended = [...owners.values()];
  owners.clear();
  for (const owner of ended) owner.event('disconnect', 'no host');
  const again = () => connect().catch(() => setTimeout(again, 2000));
  setTimeout(again, 1000);
}

export const hostSockets = {
  open(owner: SocketEvents, address: string, port: number, timeout: number): number {
    const id = nextId++;
    owners.set(id, owner);
    if (link) link.send(JSON.stringify({ id, do: 'connect', address, port, timeout }));
    else
      post(() => {
        if (owners.delete(id)) owner.event('error', 'no host');
      });
    return id;
  },

  send(id: number, bytes: Uint8Array): void {
    const framed = new Uint8Array(bytes.length + 4);
    new DataView(framed.buffer).setUint32(0, id, true);
    framed.set(bytes, 4);
    link?.send(framed);
  },

  close(id: number): void {
    owners.delete(id);
    link?.send(JSON.stringify({ id, do: 'close' }));
  },
};
