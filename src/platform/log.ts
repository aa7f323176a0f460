/** The two line outputs. One call is one write, whatever line breaks the text holds. */
export const log = (text: string): void => console.log(text);
export const logError = (text: string): void => console.error(text);

/** What went wrong, and where: in some browsers the stack is only the second. */
export function faultText(error: unknown): string {
  const { stack } = (error ?? {}) as Partial<Error>;
  const text = String(error);
  return !stack || stack.includes(text) ? stack || text : `${text}\n${stack}`;
}

type CrashReporter = (message: string, stack: string) => void;

/** The native side's crash reports, where the phone's app has them linked in. */
export const crashReporter = (): CrashReporter | undefined =>
  (globalThis as { reportCrash?: CrashReporter }).reportCrash;
