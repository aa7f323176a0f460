export const log = (text: string): void => console.log(text);
export const logError = (text: string): void => console.error(text);

/** The error's message and stack trace. Some browsers leave the message out of the trace. */
export function faultOf(error: unknown): string {
  const stack = (error as Error | undefined)?.stack ?? '';
  return stack.startsWith(String(error)) ? stack : `${error}\n${stack}`.trimEnd();
}

type CrashReporter = (message: string, stack: string) => void;

/** Reports a fault: a phone's app sets it, or else `watchFaults`. */
export const crashReporter = (): CrashReporter | undefined =>
  (globalThis as { reportCrash?: CrashReporter }).reportCrash;

/** Logs and reports an error that was caught so that the game goes on. `where` says what has failed. */
export function reportFault(where: string, error: unknown): void {
  const fault = faultOf(error);
  logError(`${where}: ${fault}`);
  crashReporter()?.(where, fault);
}
