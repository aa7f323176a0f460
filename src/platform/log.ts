/** The two line outputs. One call is one write, whatever line breaks the text holds. */
export const log = (text: string): void => console.log(text);
export const logError = (text: string): void => console.error(text);

/** What has gone wrong, and where. Not every browser begins its trace with the words. */
export function faultOf(error: unknown): string {
  const stack = (error as Error | undefined)?.stack ?? '';
  return stack.startsWith(String(error)) ? stack : `${error}\n${stack}`.trimEnd();
}

type CrashReporter = (message: string, stack: string) => void;

/** The native side's crash reports, where the phone's app has them linked in. */
export const crashReporter = (): CrashReporter | undefined =>
  (globalThis as { reportCrash?: CrashReporter }).reportCrash;
