import { MCachePool } from '#engine/common/mCachePool';
import { Fq } from '#engine/tool/fq';
import type { SceneBaseObject } from './obj/sceneBaseObject';

/** Objects by `nGid`, and in the order in which they were added. */
export class SceneObjectHashList<T extends SceneBaseObject = SceneBaseObject> {
  readonly oHash = new Map<number, T>();
  readonly aList: T[] = [];

  Add(gid: number, object: T): void {
    this.oHash.set(gid, object);
    this.aList.push(object);
  }

  Get(gid: number): T | null {
    return this.oHash.get(gid) ?? null;
  }

  GetCount(): number {
    return this.aList.length;
  }

  Remove(gid: number): T | null {
    const object = this.oHash.get(gid);
    if (!object) return null;
    this.oHash.delete(gid);
    // Objects that were added last are mostly removed first.
    this.aList.splice(this.aList.lastIndexOf(object), 1);
    return object;
  }

  Clear(): void {
    this.oHash.clear();
    this.aList.length = 0;
  }
}

/** All objects of one kind, which are also in the list of all objects. Removed ones go to a pool for their next use. */
export class SceneObjFactoryList<T extends SceneBaseObject> {
  readonly oHashList = new SceneObjectHashList<T>();
  readonly oPool = new MCachePool<T>();

  constructor(
    readonly fCreateFunc: () => T,
    readonly oRefHashList: SceneObjectHashList,
    poolSize: number,
  ) {
    this.oPool.SetSize(poolSize);
  }

  SetPoolSize(size: number): void {
    this.oPool.SetSize(size);
  }

  GetCreate(gid: number): T {
    const existing = this.oHashList.Get(gid);
    if (existing) return existing;
    const object = this.oPool.Gain() ?? this.fCreateFunc();
    this.oHashList.Add(gid, object);
    this.oRefHashList.Add(gid, object);
    return object;
  }

  Remove(gid: number): boolean {
    const object = this.oHashList.Remove(gid);
    if (!object) return false;
    if (this.oRefHashList.Remove(gid) !== object) Fq.Error('Error SceneObjectMgr remove but (or != o)');
    this.oPool.Recycle(object);
    return true;
  }

  RemoveAll(callback?: (object: T, gid: number) => void): void {
    for (const [gid, object] of [...this.oHashList.oHash]) {
      callback?.(object, gid);
      if (this.oRefHashList.Remove(gid) !== object) Fq.Error('Error SceneObjectMgr removeAll but (rso != o)');
      this.oPool.Recycle(object);
    }
    this.oHashList.Clear();
  }
}
