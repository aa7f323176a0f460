/** A hidden page gets no frames and slow timers; a worker's ticks go on, so that heartbeats do. */
export class HiddenClock {
  private worker: Worker | null = null;

  constructor(private readonly tick: () => void) {}

  start(interval = 250): void {
    if (this.worker) return;
    const source = `setInterval(() => postMessage(0), ${interval})`;
    const url = URL.createObjectURL(new Blob([source], { type: 'text/javascript' }));
    this.worker = new Worker(url);
    URL.revokeObjectURL(url);
    this.worker.onmessage = () => this.tick();
  }

  stop(): void {
    this.worker?.terminate();
    this.worker = null;
  }
}
