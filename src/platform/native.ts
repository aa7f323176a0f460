import { logError } from './log';

/** Put into the page by the phone's app, to call the app's static methods. */
interface Bridge {
  system: 'android' | 'ios';
  /** On Android a method is found by its types as well. */
  call(owner: string, method: string, types: string | null, ...args: string[]): unknown;
}

/** A string in the signature of a Java method. */
const javaString = 'Ljava/lang/String;';
const failedMethods = new Set<string>();
const bridge = () => (globalThis as { nativeBridge?: Bridge }).nativeBridge;

function callBridge(phone: Bridge, method: string, args: string[], returnsText: boolean): unknown {
  if (phone.system === 'ios') return phone.call('AppController', args.length ? `${method}:` : method, null, ...args);
  return phone.call(
    'AppActivity',
    method,
    `(${javaString.repeat(args.length)})${returnsText ? javaString : 'V'}`,
    ...args,
  );
}

/** Calls methods of the phone's app. The answer is null in a browser, and if the app lacks the method. */
export const native = {
  get system(): Bridge['system'] | null {
    return bridge()?.system ?? null;
  },

  call(method: string, args: string[] = [], returnsText = true): string | null {
    const phone = bridge();
    if (!phone) return null;
    try {
      const answer = callBridge(phone, method, args, returnsText);
      return typeof answer === 'string' ? answer : null;
    } catch (error) {
      // Logged only once, since some are called every few seconds.
      if (!failedMethods.has(method)) logError(`${method}: ${(error as Error)?.message}`);
      failedMethods.add(method);
      return null;
    }
  },
};
