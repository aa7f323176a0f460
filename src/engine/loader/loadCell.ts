import type { PoolCell } from '#engine/common/jxObjectPool';
import { Fq } from '#engine/tool/fq';
import { ErrorText } from '#engine/tool/toolBase';

/**
 * The object that requests a resource and receives the callbacks. The resource stays cached until `bDispose` is true
 * in all its owners. An owner must have that field from the start; without it, the resource is cached forever.
 */
export type LoadOwner = object | null | undefined;

export interface LoadArgs {
  complete?: (this: any, data: any, param?: any) => void;
  completeParam?: any;
  error?: (this: any, param?: any) => void;
  errorParam?: any;
  progress?: (this: any, data: any, index: number, total: number, done: number, param?: any) => void;
  progressParam?: any;
  cache?: boolean;
  /** Repeats the request while the server doesn't answer. By default, this is so if there is no `error`. */
  retry?: boolean;
  /** Whether a preloaded resource is needed by now. */
  isNeededNow?: () => boolean;
  keyName?: string;
}

export const IsDisposed = (owner: LoadOwner): boolean => (owner as { bDispose?: boolean } | null)?.bDispose === true;

/** One request, from its place in a queue to its callback. */
export class LoadCell implements PoolCell {
  sUrl: string | string[] | null = null;
  oTarget: LoadOwner = null;
  iPriority: number | undefined;
  iType = 0;
  args: LoadArgs | null = null;
  bInPool = false;

  Clean(): void {
    this.sUrl = null;
    this.oTarget = null;
    this.iPriority = undefined;
    this.iType = 0;
    this.args = null;
  }

  Dispose(): void {
    this.Clean();
    this.bInPool = false;
  }

  /**
   * Calls a callback and logs its error. If the error were thrown on, the url would stay locked and the waiting
   * requests would never start.
   */
  private _CallBack(callback: unknown, data: unknown[], param: unknown): void {
    if (typeof callback !== 'function') return;
    try {
      callback.apply(this.oTarget, param == null ? data : [...data, param]);
    } catch (error) {
      Fq.Error(ErrorText(`Load callback error:${this.sUrl ?? ''}`, error));
    }
  }

  Complete(data: unknown): void {
    this._CallBack(this.args?.complete, [data], this.args?.completeParam);
  }

  Error(): void {
    this._CallBack(this.args?.error, [], this.args?.errorParam);
  }

  Progress(data: unknown, index: number, total: number, done: number): void {
    this._CallBack(this.args?.progress, [data, index, total, done], this.args?.progressParam);
  }

  TargetIsDispose(): boolean {
    return IsDisposed(this.oTarget);
  }

  IsRetryWanted(): boolean {
    return (this.args?.retry ?? !this.args?.error) && !this.TargetIsDispose();
  }

  IsCache(): boolean {
    return this.args?.cache === undefined || this.args.cache === true;
  }
}
