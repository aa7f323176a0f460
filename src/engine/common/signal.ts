interface Listener<A extends unknown[]> {
  call: (this: any, ...data: A) => void;
  context: unknown;
}

/** Whether the listener's screen has been destroyed. */
const IsDestroyed = ({ context }: Listener<any>): boolean =>
  (context as { destroyed?: boolean } | undefined)?.destroyed === true;

/** An event. Its listeners are called in the order in which they were added. */
export class Signal<A extends unknown[] = []> {
  private _listeners: Listener<A>[] = [];

  Add<T>(call: (this: T, ...data: A) => void, context?: T): void {
    this._listeners = [...this._listeners, { call, context }];
  }

  Remove<T>(call: (this: T, ...data: A) => void, context?: T): void {
    this._listeners = this._listeners.filter((listener) => listener.call !== call || listener.context !== context);
  }

  Dispatch(...data: A): void {
    if (this._listeners.some(IsDestroyed))
      this._listeners = this._listeners.filter((listener) => !IsDestroyed(listener));
    // An earlier listener may have removed the next one.
    for (const listener of this._listeners)
      if (this._listeners.includes(listener)) listener.call.apply(listener.context, data);
  }
}
