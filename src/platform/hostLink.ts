import { post } from './callbackQueue';
import { familyOf } from './fonts';
import type { HostServices, StartValues, ToHost, ToPage } from './hostProtocol';
import { log, logError } from './log';
import { webPage } from './webPage';

/** Receives the messages for one id of the link: those of a pending request, or of a socket. */
export interface LinkListener {
  onMessage(message: ToPage): void;
  onBytes?(bytes: Uint8Array): void;
  /** The connection to the host is lost, and the request or socket with it. */
  onLost(): void;
}

const retryMs = 2000;
const listeners = new Map<number, LinkListener>();
let socket: WebSocket | null = null;
let nextId = 1;
let noticeElement: HTMLElement | null = null;

function deliverMessage(data: string | ArrayBuffer): void {
  if (typeof data === 'string') {
    const message = JSON.parse(data) as ToPage;
    listeners.get(message.id)?.onMessage(message);
  } else listeners.get(new DataView(data).getUint32(0, true))?.onBytes?.(new Uint8Array(data, 4));
}

function connectToHost(): Promise<StartValues> {
  return new Promise((done, failed) => {
    const newSocket = new WebSocket(`${location.origin.replace(/^http/, 'ws')}/-/link`);
    newSocket.binaryType = 'arraybuffer';
    // The first message has the start values. All later ones are delivered once a frame.
    newSocket.onmessage = ({ data: start }) => {
      socket = newSocket;
      newSocket.onmessage = ({ data }) => post(() => deliverMessage(data));
      done(JSON.parse(start));
    };
    newSocket.onclose = () => {
      failed(new Error('no host'));
      if (socket !== newSocket) return;
      socket = null;
      post(reconnect);
    };
  });
}

/** Ends all requests and sockets, and tries to connect until the host is back. */
function reconnect(): void {
  logError('The host process is gone; looking for it again.');
  showNotice('与本机服务的连接已断开，正在重新连接。如未恢复，请重新启动游戏。');
  const lostListeners = [...listeners.values()];
  listeners.clear();
  for (const listener of lostListeners) listener.onLost();
  const onReconnected = () => {
    log('The host process is back.');
    showNotice(null);
  };
  const retry = () => setTimeout(() => connectToHost().then(onReconnected, retry), retryMs);
  retry();
}

function showNotice(text: string | null): void {
  noticeElement?.remove();
  noticeElement = null;
  if (!text || typeof document === 'undefined') return;
  noticeElement = document.createElement('div');
  noticeElement.style.cssText =
    'position:fixed;inset:0 0 auto;padding:8px;background:#7a1f16;color:#f3e7c8;text-align:center;pointer-events:none';
  noticeElement.style.font = `16px ${familyOf('KaiTi')}`;
  noticeElement.textContent = text;
  document.body.append(noticeElement);
}

/** The page's only connection to the host process. */
export const hostLink = {
  open: (): Promise<StartValues> => webPage?.open() ?? connectToHost(),

  register(listener: LinkListener): number {
    const id = nextId++;
    listeners.set(id, listener);
    if (!socket) post(() => listeners.delete(id) && listener.onLost());
    return id;
  },

  unregister: (id: number): void => void listeners.delete(id),

  send(message: ToHost, content?: Uint8Array): void {
    const text = JSON.stringify(message);
    if (!content) {
      socket?.send(text);
      return;
    }
    const request = new TextEncoder().encode(text);
    const frame = new Uint8Array(8 + request.length + content.length);
    new DataView(frame.buffer).setUint32(4, request.length, true);
    frame.set(request, 8);
    frame.set(content, 8 + request.length);
    socket?.send(frame);
  },

  sendBytes(id: number, bytes: Uint8Array): void {
    const frame = new Uint8Array(4 + bytes.length);
    new DataView(frame.buffer).setUint32(0, id, true);
    frame.set(bytes, 4);
    socket?.send(frame);
  },
};

interface CallOptions<Answer> {
  done?: ((answer: Answer) => void) | undefined;
  fail?: ((reason: string) => void) | undefined;
  progress?: ((received: number, total: number) => void) | undefined;
  content?: Uint8Array;
}

/**
 * Calls one of the host's services, or what a page without a host has in its place. The callbacks are called at the end
 * of the next `director.step`.
 */
export function callHost<Name extends keyof HostServices>(
  name: Name,
  args: Parameters<HostServices[Name]>,
  { done, fail, progress, content }: CallOptions<ReturnType<HostServices[Name]>>,
): void {
  if (webPage) {
    webPage
      .call(name, args, (received, total) => post(() => progress?.(received, total)))
      .then(
        (answer) => post(() => done?.(answer)),
        (error) => post(() => fail?.(String(error?.message ?? error))),
      );
    return;
  }
  const id = hostLink.register({
    onMessage(message) {
      if ('progress' in message) {
        progress?.(...message.progress);
        return;
      }
      hostLink.unregister(id);
      if ('answer' in message) done?.(message.answer as ReturnType<HostServices[Name]>);
      else if ('failure' in message) fail?.(message.failure);
    },
    onLost: () => fail?.('no host'),
  });
  hostLink.send({ id, ask: name, with: args }, content);
}
