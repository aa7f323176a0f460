/** Drives a hidden page, where browsers stop frames and slow down timers. A worker's timer keeps its pace. */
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
