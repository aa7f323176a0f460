import { callHost } from './hostLink';
import { crashReporter, faultOf } from './log';

/** From one start of the page. Each fault is reported once. */
const maxReports = 20;

/**
 * Reports the page's faults to the host, each headed by `version`: errors that nothing catches, and those that
 * `reportFault` gets. Where a phone's app reports faults itself, it gets them instead.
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
  addEventListener('error', ({ error, message }) => crashReporter()?.('uncaught', faultOf(error ?? message)));
  addEventListener('unhandledrejection', ({ reason }) => crashReporter()?.('unhandled rejection', faultOf(reason)));
}
