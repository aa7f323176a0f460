export const log = (text: string): void => console.log(text);
/** Prints an error that is in the host's log anyway, since it is reported as a fault. */
export const printError = (text: string): void => console.error(text);

/** The host's log, which support asks for. It gets no passwords and keys. `watchFaults` connects it. */
export const hostLog = { addLine(_line: string): void {} };

/** Prints what is no error, but helps support, and adds it to the host's log. */
export function logForSupport(text: string): void {
  log(text);
  hostLog.addLine(text);
}

/** Prints an error, and adds it to the host's log. */
export function logError(text: string): void {
  printError(text);
  hostLog.addLine(text);
}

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
  printError(`${where}: ${fault}`);
  crashReporter()?.(where, fault);
}
