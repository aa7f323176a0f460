export interface Poolable {
  OnRevert(): void;
  OnRecycle(): void;
  Dispose(): void;
  removeFromParent?(): void;
}

/** Keeps display objects for their next use, up to a size; what is too much is disposed of. */
export class MCachePool<T extends Poolable> {
  cache: T[] = [];
  maxLen = 0;

  SetSize(m: number): void {
    this.maxLen = Math.max(0, m);
    for (const surplus of this.cache.splice(this.maxLen)) surplus.Dispose();
  }

  /** False when there was no room and the object is gone for good. */
  Recycle(o: T): boolean {
    if (this.cache.length >= this.maxLen) {
      o.Dispose();
      return false;
    }
    o.OnRecycle();
    this.cache.push(o);
    return true;
  }

  Gain(): T | null {
    return this._Revert(this.cache.pop());
  }

  /** The object that has been in the pool for longest. */
  GainShift(): T | null {
    return this._Revert(this.cache.shift());
  }

  private _Revert(o: T | undefined): T | null {
    o?.OnRevert();
    return o ?? null;
  }

  Clear(): void {
    for (const o of this.cache) o.removeFromParent?.();
    this.cache = [];
  }

  GetItems(): T[] {
    return this.cache;
  }

  GetNum(): number {
    return this.cache.length;
  }

  GetMax(): number {
    return this.maxLen;
  }
}
