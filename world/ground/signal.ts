/** Something that happens, and who wants to hear of it. One listener's fault is not the others' loss. */
export class Signal<Values extends unknown[]> {
  private readonly listeners: ((...values: Values) => void)[] = [];

  add(listener: (...values: Values) => void): void {
    this.listeners.push(listener);
  }

  tell(...values: Values): void {
    for (const listener of this.listeners)
      try {
        listener(...values);
      } catch (error) {
        console.error(error);
      }
  }
}
