import { spawn } from 'node:child_process';
import { appendFileSync, mkdirSync, readdirSync, rmSync, statSync } from 'node:fs';
import { arch, homedir, release, type } from 'node:os';
import { join } from 'node:path';
import { format } from 'node:util';

const maxFiles = 5;
const maxFileBytes = 5 << 20;
/** In a day, in which each fault is sent once. */
const maxSentFaults = 20;
const dayMs = 86_400_000;
/** Environment variables and arguments have a limited length, on Windows 32,767 characters in all. */
const maxSentCharacters = 8000;

/** Run by a process of its own, so that a fault that ends this one is sent, too. */
const sendingScript = `fetch(process.env.FAULT_URL, {
  method: 'POST',
  headers: { 'content-type': 'text/plain; charset=utf-8' },
  body: process.env.FAULT_TEXT,
  signal: AbortSignal.timeout(30_000),
}).catch(() => {})`;

export interface LogFileOptions {
  /** Holds the log files, each named by the time when it begins. */
  folder: string;
  /** The program and its version, for the first line. */
  program: string;
  /** The publisher's address for fault reports. Without it, nothing is sent. */
  reportUrl?: string | undefined;
}

/**
 * Copies to a log file what `console.error` prints, and the error that ends the process. `console.log` isn't copied,
 * since it prints invitations and keys. Errors are also sent to the publisher's address. Returns a function that logs
 * a fault of another program, such as the page, and sends it unless it is for the log only.
 */
export function openLogFile({
  folder,
  program,
  reportUrl,
}: LogFileOptions): (fault: string, isLogOnly?: boolean) => void {
  const header = `${program}, Node ${process.version}, ${type()} ${release()} ${arch()}`;
  const sent = new Set<string>();
  // A server runs for months.
  setInterval(() => sent.clear(), dayMs).unref();

  const logNames = () =>
    readdirSync(folder)
      .filter((name) => name.endsWith('.log'))
      .sort();

  function write(text: string): void {
    const now = new Date().toISOString();
    try {
      let name = logNames().at(-1);
      const entries = [text];
      if (!name || statSync(join(folder, name)).size > maxFileBytes) {
        name = `${now.replace(/[:.]/g, '-')}.log`;
        if (text !== header) entries.unshift(header);
      }
      appendFileSync(join(folder, name), entries.map((entry) => `${now} ${entry}\n`).join(''), { mode: 0o600 });
      for (const old of logNames().slice(0, -maxFiles)) rmSync(join(folder, old));
    } catch {
      // The disk may be full: the game goes on without a log.
    }
  }

  function report(fault: string, isLogOnly = false): void {
    write(fault);
    if (isLogOnly || !reportUrl || sent.has(fault) || sent.size >= maxSentFaults) return;
    sent.add(fault);
    // Paths in the home folder contain the user's name.
    const text = `${header}\n${fault}`.replaceAll(homedir(), '~').slice(0, maxSentCharacters);
    try {
      spawn(process.execPath, ['--eval', sendingScript], {
        env: { ...process.env, FAULT_URL: reportUrl, FAULT_TEXT: text },
        detached: true,
        stdio: 'ignore',
        windowsHide: true,
      })
        .on('error', () => {})
        .unref();
    } catch {
      // No process can be started now. The log has the fault.
    }
  }

  mkdirSync(folder, { recursive: true });
  write(header);
  const print = console.error;
  console.error = (...values) => {
    print(...values);
    (values.some((value) => value instanceof Error) ? report : write)(format(...values));
  };
  process.on('uncaughtExceptionMonitor', (error) => report(format(error)));
  return report;
}
