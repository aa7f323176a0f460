import type { PoolCell } from '#engine/common/jxObjectPool';
import { Fq } from '#engine/tool/fq';
import { ErrorText } from '#engine/tool/toolBase';

/**
 * Whoever asks for a resource, and receives the callbacks. It counts as gone once its flag `bDispose` is true, so that
 * flag must be there from the start: what an owner without it has asked for is kept for good.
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
  /** Goes on asking while the server gives no answer, unless `error` is there to be told. */
  patient?: boolean;
  /** Whether somebody waits for it by now, though it was asked for early. */
  isAwaited?: () => boolean;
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

  /** A callback's own failure must not keep its url locked or end the chain that serves the others. */
  private _Call(callback: unknown, data: unknown[], param: unknown): void {
    if (typeof callback !== 'function') return;
    try {
      callback.apply(this.oTarget, param == null ? data : [...data, param]);
    } catch (error) {
      Fq.Error(ErrorText(`Load callback error:${this.sUrl}`, error));
    }
  }

  Complete(data: unknown): void {
    this._Call(this.args?.complete, [data], this.args?.completeParam);
  }

  Error(): void {
    this._Call(this.args?.error, [], this.args?.errorParam);
  }

  Progress(data: unknown, index: number, total: number, done: number): void {
    this._Call(this.args?.progress, [data, index, total, done], this.args?.progressParam);
  }

  TargetIsDispose(): boolean {
    return IsDisposed(this.oTarget);
  }

  IsPatient(): boolean {
    return (this.args?.patient ?? !this.args?.error) && !this.TargetIsDispose();
  }

  IsCache(): boolean {
    return this.args?.cache === undefined || this.args.cache === true;
  }
}
