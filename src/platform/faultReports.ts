import { callHost } from './hostLink';
import { crashReporter, faultOf, hostLog } from './log';

/** From one start of the page. Each fault is reported once. */
const maxReports = 20;
/** In an hour, in which each line is logged once. */
const maxLogLines = 200;
const hourMs = 3_600_000;

/** The queries of web addresses may contain passwords and keys. */
const withoutQueries = (line: string) => line.replace(/\?\S+/g, '?…');

/**
 * Reports the page's faults to the host, each headed by `version`: errors that nothing catches, and those that
 * `reportFault` gets. Where a phone's app reports faults itself, it gets them instead. Also adds the lines of
 * `logError` to the host's log.
 */
export function watchFaults(version: string): void {
  const reportedFaults = new Set<string>();
  const global = globalThis as { reportCrash?: ReturnType<typeof crashReporter> };
  global.reportCrash ??= (message, stack) => {
    const fault = `${version}\n${message}: ${stack}`;
    if (reportedFaults.has(fault) || reportedFaults.size >= maxReports) return;
    reportedFaults.add(fault);
    callHost('report', [fault], {});
  };
  const loggedLines = new Set<string>();
  // The game runs for days, and each day's lost connections count.
  setInterval(() => loggedLines.clear(), hourMs);
  hostLog.addLine = (text) => {
    const line = withoutQueries(text);
    if (loggedLines.has(line) || loggedLines.size >= maxLogLines) return;
    loggedLines.add(line);
    callHost('report', [line, true], {});
  };
  hostLog.addLine(`${version} has started.`);
  addEventListener('error', ({ error, message }) => crashReporter()?.('uncaught', faultOf(error ?? message)));
  addEventListener('unhandledrejection', ({ reason }) => crashReporter()?.('unhandled rejection', faultOf(reason)));
}
