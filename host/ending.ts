/** Lets a program close what it has open, however it is told to end. */
export function endWith(close: () => Promise<void>): void {
  let isEnding = false;
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const)
    process.on(signal, async () => {
      if (isEnding) return;
      isEnding = true;
      await close();
      // Node gives the terminal back as it was, and breaks down where there is none any more.
      if (signal === 'SIGHUP') process.kill(process.pid, 'SIGKILL');
      process.exit();
    });
}
