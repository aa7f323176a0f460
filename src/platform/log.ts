export const log = (text: string): void => console.log(text);
export const logError = (text: string): void => console.error(text);

/** The error's message and stack trace. Some browsers leave the message out of the trace. */
export function faultOf(error: unknown): string {
  const stack = (error as Error | undefined)?.stack ?? '';
  return stack.startsWith(String(error)) ? stack : `${error}\n${stack}`.trimEnd();
}

type CrashReporter = (message: string, stack: string) => void;

/** Reports a crash through the phone's app, if that offers it. */
export const crashReporter = (): CrashReporter | undefined =>
  (globalThis as { reportCrash?: CrashReporter }).reportCrash;
