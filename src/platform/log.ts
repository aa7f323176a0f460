/** The two line outputs. One call is one write, whatever line breaks the text holds. */
export const log = (text: string): void => console.log(text);
export const logError = (text: string): void => console.error(text);

type CrashReporter = (message: string, stack: string) => void;

/** The native side's crash reports, where the phone's app has them linked in. */
export const crashReporter = (): CrashReporter | undefined =>
  (globalThis as { reportCrash?: CrashReporter }).reportCrash;
