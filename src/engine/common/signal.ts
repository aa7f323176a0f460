interface Listener<A extends unknown[]> {
  callback: (this: any, ...data: A) => void;
  context: unknown;
}

/** Whether the listener's screen has been destroyed. */
const IsDestroyed = ({ context }: Listener<any>): boolean =>
  (context as { destroyed?: boolean } | undefined)?.destroyed === true;

/** An event. Its listeners are called in the order in which they were added. */
export class Signal<A extends unknown[] = []> {
  private _listeners: Listener<A>[] = [];

  Add<T>(callback: (this: T, ...data: A) => void, context?: T): void {
    this._listeners = [...this._listeners, { callback, context }];
  }

  Remove<T>(callback: (this: T, ...data: A) => void, context?: T): void {
    this._listeners = this._listeners.filter(
      (listener) => listener.callback !== callback || listener.context !== context,
    );
  }

  Dispatch(...data: A): void {
    if (this._listeners.some(IsDestroyed))
      this._listeners = this._listeners.filter((listener) => !IsDestroyed(listener));
    // An earlier listener may have removed the next one.
    for (const listener of this._listeners)
      if (this._listeners.includes(listener)) listener.callback.apply(listener.context, data);
  }
}
