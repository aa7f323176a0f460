import { AddArrayElement, DelArrayElement } from '#engine/common/arrayUtil';
import { ToolBase } from '#engine/tool/toolBase';
import { frameCache, type SpriteFrame } from '#platform/spriteFrame';
import type { Texture } from '#platform/texture';
import { IsDisposed, type LoadOwner } from './loadCell';

export const LoadType = { Image: 1, Binary: 2, Animation: 3, Texture: 4, Sound: 5, Bulk: 6 } as const;

interface Entry {
  data: any;
  /** Asked for by nobody in particular, so nobody's end ends it. */
  always: boolean;
  time: number;
  list: object[];
  type: number;
}

const idleTime = 30_000;

/** The cache's one reference on each picture of an entry is given back when the entry goes. */
function Release({ type, data }: Entry): void {
  if (type === LoadType.Image) (data as Texture).release();
  else if (type === LoadType.Animation) for (const frame of data.frames as SpriteFrame[]) frame.release();
  else if (type === LoadType.Texture)
    for (const frame of Object.values(data as Record<string, SpriteFrame>)) {
      frame.release();
      frameCache.remove(frame.name);
    }
}

/** What has been loaded, by url, with the owners that keep it. */
export class ResCache {
  private _entries = new Map<string, Entry>();

  Add(url: string, owner: LoadOwner, data: unknown, type: number): void {
    const entry = this._entries.get(url);
    if (entry) {
      this._Claim(entry, owner);
      return;
    }
    if (type === LoadType.Image) (data as Texture).retain();
    this._entries.set(url, {
      data,
      type,
      always: !owner,
      time: owner ? ToolBase.GetTimer() : 0,
      list: owner ? [owner] : [],
    });
  }

  private _Claim(entry: Entry, owner: LoadOwner): void {
    if (owner) AddArrayElement(entry.list, owner);
    else entry.always = true;
    entry.time = ToolBase.GetTimer();
  }

  /** The value, or undefined. Whoever is served becomes an owner. */
  Get(url: string, owner: LoadOwner): any {
    const entry = this._entries.get(url);
    if (!entry) return undefined;
    this._Claim(entry, owner);
    return entry.data;
  }

  HasAll(urls: readonly string[]): boolean {
    return urls.every((url) => this._entries.has(url));
  }

  Release(url: string, owner: LoadOwner, force?: boolean): void {
    const entry = this._entries.get(url);
    if (!entry) return;
    if (!force && (!owner || !DelArrayElement(entry.list, owner) || entry.list.length || entry.always)) return;
    this._entries.delete(url);
    Release(entry);
  }

  ReleaseAll(): void {
    for (const url of [...this._entries.keys()]) this.Release(url, null, true);
  }

  /** Gives up the claims of owners that are gone, once nobody has used the resource for a while. */
  Sweep(): void {
    const now = ToolBase.GetTimer();
    for (const [url, entry] of this._entries) {
      if (entry.always) continue;
      for (let i = entry.list.length - 1; i >= 0; i--) {
        const owner = entry.list[i];
        if (!IsDisposed(owner)) entry.time = now;
        else if (now - entry.time > idleTime) this.Release(url, owner);
      }
    }
  }

  State(): string {
    return [...this._entries]
      .map(([url, { list, always }]) => `${url} ${list.length}${always ? ' always' : ''}`)
      .join('\n');
  }

  get size(): number {
    return this._entries.size;
  }
}
