import { AddArrayElement, DelArrayElement } from '#engine/common/arrayUtil';
import { ToolBase } from '#engine/tool/toolBase';
import { frameCache, type SpriteFrame } from '#platform/spriteFrame';
import type { Texture } from '#platform/texture';
import { IsDisposed, type LoadOwner } from './loadCell';

export const LoadType = { Image: 1, Binary: 2, Animation: 3, Texture: 4, Sound: 5, Bulk: 6 } as const;

interface Entry {
  data: any;
  /** Asked for by nobody in particular, or by somebody who never goes: so nobody's end ends it. */
  always: boolean;
  time: number;
  list: object[];
  type: number;
}

const idleTime = 30_000;

/** What of an entry lies in the graphics memory, of which the cache holds one reference each. */
function Pictures({ type, data }: Entry): readonly (Texture | SpriteFrame)[] {
  if (type === LoadType.Image) return [data];
  if (type === LoadType.Animation) return data.frames;
  return type === LoadType.Texture ? Object.values(data) : [];
}

function LetGo(entry: Entry): void {
  for (const picture of Pictures(entry)) {
    picture.release();
    // Another atlas may have taken the name meanwhile.
    if (entry.type === LoadType.Texture && frameCache.get((picture as SpriteFrame).name) === picture)
      frameCache.remove((picture as SpriteFrame).name);
  }
}

/** What has been loaded, by url, with the owners that keep it. */
export class ResCache {
  private _entries = new Map<string, Entry>();

  /** The first value of a url stays. */
  Add(url: string, owner: LoadOwner, data: unknown, type: number): void {
    let entry = this._entries.get(url);
    if (!entry) {
      entry = { data, type, always: false, time: 0, list: [] };
      this._entries.set(url, entry);
      for (const picture of Pictures(entry)) picture.retain();
    }
    this._Claim(entry, owner);
  }

  private _Claim(entry: Entry, owner: LoadOwner): void {
    // Those that cannot be disposed are not noted: each opened screen would leave one here for ever.
    if (owner && 'bDispose' in owner) AddArrayElement(entry.list, owner);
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
    LetGo(entry);
  }

  ReleaseAll(): void {
    for (const url of [...this._entries.keys()]) this.Release(url, null, true);
  }

  /** Gives up the claims of owners that are gone, once nobody has used the resource for a while. */
  Sweep(): void {
    const now = ToolBase.GetTimer();
    for (const [url, entry] of this._entries) {
      if (entry.always) continue;
      // From the latest on: one that lives refreshes the time before those that are gone are judged by it.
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
