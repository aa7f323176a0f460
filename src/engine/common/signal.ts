interface Listener<A extends unknown[]> {
  call: (this: any, ...data: A) => void;
  context: unknown;
}

/** A screen that has been given up. */
const IsGone = ({ context }: Listener<any>): boolean =>
  (context as { destroyed?: boolean } | undefined)?.destroyed === true;

/** Something that happens now and then, told to its listeners in the order in which they came. */
export class Signal<A extends unknown[] = []> {
  private _listeners: Listener<A>[] = [];

  Add<T>(call: (this: T, ...data: A) => void, context?: T): void {
    this._listeners = [...this._listeners, { call, context }];
  }

  Remove<T>(call: (this: T, ...data: A) => void, context?: T): void {
    this._listeners = this._listeners.filter((listener) => listener.call !== call || listener.context !== context);
  }

  Dispatch(...data: A): void {
    if (this._listeners.some(IsGone)) this._listeners = this._listeners.filter((listener) => !IsGone(listener));
    // One that an earlier listener has removed hears nothing any more.
    for (const listener of this._listeners)
      if (this._listeners.includes(listener)) listener.call.apply(listener.context, data);
  }
}
