import { logError } from './log';

/** Put into the page by the phone's app, to call the app's static methods. */
interface Bridge {
  system: 'android' | 'ios';
  /** On Android a method is found by its types as well. */
  call(owner: string, method: string, types: string | null, ...args: string[]): unknown;
}

/** A string in the signature of a Java method. */
const javaString = 'Ljava/lang/String;';
const failed = new Set<string>();
const bridge = () => (globalThis as { nativeBridge?: Bridge }).nativeBridge;

function ask(phone: Bridge, method: string, args: string[], givesText: boolean): unknown {
  if (phone.system === 'ios') return phone.call('AppController', args.length ? `${method}:` : method, null, ...args);
  return phone.call(
    'AppActivity',
    method,
    `(${javaString.repeat(args.length)})${givesText ? javaString : 'V'}`,
    ...args,
  );
}

/** Calls methods of the phone's app. The answer is null in a browser, and if the app lacks the method. */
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
      // Logged only once, since some are called every few seconds.
      if (!failed.has(method)) logError(`${method}: ${(error as Error)?.message}`);
      failed.add(method);
      return null;
    }
  },
};
