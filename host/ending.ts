/** Calls `close` before the process ends by a signal. */
export function closeOnSignal(close: () => Promise<void>): void {
  let isEnding = false;
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const)
    process.on(signal, async () => {
      if (isEnding) return;
      isEnding = true;
      await close();
      // At its exit, Node resets the terminal, and crashes if that has been closed.
      if (signal === 'SIGHUP') process.kill(process.pid, 'SIGKILL');
      process.exit();
    });
}
