import { AddArrayElement, DelArrayElement } from '#engine/common/arrayUtil';
import { ToolBase } from '#engine/tool/toolBase';
import { frameCache, type SpriteFrame } from '#platform/spriteFrame';
import type { Texture } from '#platform/texture';
import { IsDisposed, type LoadOwner } from './loadCell';

export const LoadType = { Image: 1, Binary: 2, Animation: 3, Texture: 4, Sound: 5, Bulk: 6 } as const;

interface Entry {
  data: any;
  /** Never released, since it was requested without an owner, or by one that can't be disposed. */
  isPermanent: boolean;
  lastUseTime: number;
  owners: object[];
  type: number;
}

/** Normally, a resource is released this long after its last use, if all its owners are disposed. */
const keepUnusedMs = 30_000;

/** The pictures of an entry. The cache holds a reference to each. */
function PicturesOf({ type, data }: Entry): readonly (Texture | SpriteFrame)[] {
  if (type === LoadType.Image) return [data];
  if (type === LoadType.Animation) return data.frames;
  return type === LoadType.Texture ? Object.values(data) : [];
}

function ReleasePictures(entry: Entry): void {
  for (const picture of PicturesOf(entry)) {
    picture.release();
    // An atlas that was loaded later may have a frame of the same name. That one stays.
    if (entry.type === LoadType.Texture && frameCache.get((picture as SpriteFrame).name) === picture)
      frameCache.remove((picture as SpriteFrame).name);
  }
}

/** The loaded resources by url, with the owners that keep them. */
export class ResCache {
  private _entries = new Map<string, Entry>();

  /** Adds an owner to a resource. `data` is stored only if the url isn't in the cache yet. */
  Add(url: string, owner: LoadOwner, data: unknown, type: number): void {
    let entry = this._entries.get(url);
    if (!entry) {
      entry = { data, type, isPermanent: false, lastUseTime: 0, owners: [] };
      this._entries.set(url, entry);
      for (const picture of PicturesOf(entry)) picture.retain();
    }
    this._AddOwner(entry, owner);
  }

  private _AddOwner(entry: Entry, owner: LoadOwner): void {
    // Owners that can't be disposed aren't stored, or each opened screen would stay here forever.
    if (owner && 'bDispose' in owner) {
      // Otherwise a resource that is always in use would keep all its earlier owners.
      entry.owners = entry.owners.filter((other) => !IsDisposed(other));
      AddArrayElement(entry.owners, owner);
    } else entry.isPermanent = true;
    entry.lastUseTime = ToolBase.GetTimer();
  }

  /** Adds an owner to a resource and returns it; undefined if it isn't in the cache. */
  Acquire(url: string, owner: LoadOwner): any {
    const entry = this._entries.get(url);
    if (!entry) return undefined;
    this._AddOwner(entry, owner);
    return entry.data;
  }

  HasAll(urls: readonly string[]): boolean {
    return urls.every((url) => this._entries.has(url));
  }

  Release(url: string, owner: LoadOwner, force?: boolean): void {
    const entry = this._entries.get(url);
    if (!entry) return;
    if (!force && (!owner || !DelArrayElement(entry.owners, owner) || entry.owners.length || entry.isPermanent)) return;
    this._entries.delete(url);
    ReleasePictures(entry);
  }

  ReleaseAll(): void {
    for (const url of [...this._entries.keys()]) this.Release(url, null, true);
  }

  /** Releases resources that haven't been used for longer than `keepMs` and whose owners are all disposed. */
  ReleaseUnused(keepMs = keepUnusedMs): void {
    const now = ToolBase.GetTimer();
    for (const [url, entry] of this._entries) {
      if (entry.isPermanent) continue;
      // Newest owner first: one that isn't disposed resets `lastUseTime`, which keeps the disposed owners before it,
      // too.
      for (let i = entry.owners.length - 1; i >= 0; i--) {
        const owner = entry.owners[i];
        if (!IsDisposed(owner)) entry.lastUseTime = now;
        else if (now - entry.lastUseTime > keepMs) this.Release(url, owner);
      }
    }
  }

  Describe(): string {
    return [...this._entries]
      .map(([url, { owners: list, isPermanent }]) => `${url} ${list.length}${isPermanent ? ' always' : ''}`)
      .join('\n');
  }

  get size(): number {
    return this._entries.size;
  }
}
