/** An event and its listeners. An error in one of them doesn't stop the others. */
export class Signal<Values extends unknown[]> {
  private readonly listeners: ((...values: Values) => void)[] = [];

  add(listener: (...values: Values) => void): void {
    this.listeners.push(listener);
  }

  emit(...values: Values): void {
    for (const listener of this.listeners)
      try {
        listener(...values);
      } catch (error) {
        console.error(error);
      }
  }
}
