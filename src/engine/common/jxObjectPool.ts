/*
 * Lends records out and takes them back. They are cleaned on the way in, so `Pop` returns one that
 * is already clean or a newly constructed one, never null.
 */
import { Fq } from '#engine/tool/fq';

export interface PoolCell {
  /**
   * Set while the pool holds the record. It makes a second `Push` fail, which would otherwise lend
   * one record to two users.
   */
  bInPool: boolean;
  Clean(): void;
  Dispose(): void;
}

/** Keeps plain records of one class for their next use. */
export class JxObjectPool<T extends PoolCell> {
  private _cacheList: T[] = [];

  constructor(
    private readonly _nMaxCount: number,
    private readonly _cacheClass: new () => T,
  ) {}

  Push(cell: T): void {
    if (!cell) Fq.Error('ObjectPool cell is null!');
    else if (!(cell instanceof this._cacheClass)) Fq.Error("ObjectPool cell isn't thie specify Class!");
    else if (cell.bInPool) Fq.Error('ObjectPool cell in pool!');
    else if (this._cacheList.length >= this._nMaxCount) cell.Dispose();
    else {
      cell.Clean();
      cell.bInPool = true;
      this._cacheList.push(cell);
    }
  }

  Pop(): T {
    const cell = this._cacheList.pop();
    if (!cell) return new this._cacheClass();
    cell.bInPool = false;
    return cell;
  }

  Length(): number {
    return this._cacheList.length;
  }
}
