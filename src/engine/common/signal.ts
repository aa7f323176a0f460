interface Listener<A extends unknown[]> {
  call: (this: any, ...data: A) => void;
  context: unknown;
}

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
    for (const { call, context } of this._listeners) call.apply(context, data);
  }
}
