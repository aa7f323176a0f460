import { familyOf } from './fonts';
import type { HostServices, StartValues, ToHost, ToPage } from './hostProtocol';
import { log, logError } from './log';
import { post } from './mailbox';

/** Whoever a number on the link stands for: a question under way, or a socket. */
export interface Party {
  told(message: ToPage): void;
  bytes?(bytes: Uint8Array): void;
  /** The host is gone, and with it whatever this was about. */
  lost(): void;
}

const retryPause = 2000;
const parties = new Map<number, Party>();
let socket: WebSocket | null = null;
let nextId = 1;
let notice: HTMLElement | null = null;

function deliver(data: string | ArrayBuffer): void {
  if (typeof data === 'string') {
    const message = JSON.parse(data) as ToPage;
    parties.get(message.id)?.told(message);
  } else parties.get(new DataView(data).getUint32(0, true))?.bytes?.(new Uint8Array(data, 4));
}

function connect(): Promise<StartValues> {
  return new Promise((done, failed) => {
    const made = new WebSocket(`${location.origin.replace(/^http/, 'ws')}/-/link`);
    made.binaryType = 'arraybuffer';
    // The host speaks first; from then on everything waits for its place in the frame.
    made.onmessage = ({ data: start }) => {
      socket = made;
      made.onmessage = ({ data }) => post(() => deliver(data));
      done(JSON.parse(start));
    };
    made.onclose = () => {
      failed(new Error('no host'));
      if (socket !== made) return;
      socket = null;
      post(lost);
    };
  });
}

/** Without the host there is no network: everything under way ends, and the host is looked for again. */
function lost(): void {
  logError('The host process is gone; looking for it again.');
  tellPlayer('与本机服务的连接已断开，正在重新连接。如未恢复，请重新启动游戏。');
  const ended = [...parties.values()];
  parties.clear();
  for (const party of ended) party.lost();
  const found = () => {
    log('The host process is back.');
    tellPlayer(null);
  };
  const again = () => setTimeout(() => connect().then(found, again), retryPause);
  again();
}

function tellPlayer(text: string | null): void {
  notice?.remove();
  notice = null;
  if (!text || typeof document === 'undefined') return;
  notice = document.createElement('div');
  notice.style.cssText =
    'position:fixed;inset:0 0 auto;padding:8px;background:#7a1f16;color:#f3e7c8;text-align:center;pointer-events:none';
  notice.style.font = `16px ${familyOf('KaiTi')}`;
  notice.textContent = text;
  document.body.append(notice);
}

/** The page's one connection to the process beside it. */
export const hostLink = {
  open: connect,

  join(party: Party): number {
    const id = nextId++;
    parties.set(id, party);
    if (!socket) post(() => parties.delete(id) && party.lost());
    return id;
  },

  leave: (id: number): void => void parties.delete(id),

  tell(message: ToHost, content?: Uint8Array): void {
    const text = JSON.stringify(message);
    if (!content) {
      socket?.send(text);
      return;
    }
    const question = new TextEncoder().encode(text);
    const framed = new Uint8Array(8 + question.length + content.length);
    new DataView(framed.buffer).setUint32(4, question.length, true);
    framed.set(question, 8);
    framed.set(content, 8 + question.length);
    socket?.send(framed);
  },

  pass(id: number, bytes: Uint8Array): void {
    const framed = new Uint8Array(4 + bytes.length);
    new DataView(framed.buffer).setUint32(0, id, true);
    framed.set(bytes, 4);
    socket?.send(framed);
  },
};

interface Asked<Answer> {
  done?: ((answer: Answer) => void) | undefined;
  fail?: ((reason: string) => void) | undefined;
  progress?: ((received: number, total: number) => void) | undefined;
  content?: Uint8Array;
}

/** Asks the host for one of its services; the callbacks come in the frame's delivery phase. */
export function ask<Name extends keyof HostServices>(
  name: Name,
  args: Parameters<HostServices[Name]>,
  { done, fail, progress, content }: Asked<ReturnType<HostServices[Name]>>,
): void {
  const id = hostLink.join({
    told(message) {
      if ('progress' in message) {
        progress?.(...message.progress);
        return;
      }
      hostLink.leave(id);
      if ('answer' in message) done?.(message.answer as ReturnType<HostServices[Name]>);
      else if ('failure' in message) fail?.(message.failure);
    },
    lost: () => fail?.('no host'),
  });
  hostLink.tell({ id, ask: name, with: args }, content);
}
