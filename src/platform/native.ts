import { logError } from './log';

/** What a phone's app puts into the page: calls of its own static methods. */
interface Bridge {
  system: 'android' | 'ios';
  /** On Android a method is found by its types as well. */
  call(owner: string, method: string, types: string | null, ...args: string[]): unknown;
}

const text = 'Ljava/lang/String;';
const failed = new Set<string>();
const bridge = () => (globalThis as { nativeBridge?: Bridge }).nativeBridge;

function ask(phone: Bridge, method: string, args: string[], givesText: boolean): unknown {
  if (phone.system === 'ios') return phone.call('AppController', args.length ? `${method}:` : method, null, ...args);
  return phone.call('AppActivity', method, `(${text.repeat(args.length)})${givesText ? text : 'V'}`, ...args);
}

/** The phone's own side. Elsewhere, and where the app lacks a method, there is no answer. */
export const native = {
  get system(): Bridge['system'] | null {
    return bridge()?.system ?? null;
  },

  call(method: string, args: string[] = [], givesText = true): string | null {
    const phone = bridge();
    if (!phone) return null;
    try {
      const answer = ask(phone, method, args, givesText);
      return typeof answer === 'string' ? answer : null;
    } catch (error) {
      // Some are asked every few seconds.
      if (!failed.has(method)) logError(`${method}: ${(error as Error)?.message}`);
      failed.add(method);
      return null;
    }
  },
};
