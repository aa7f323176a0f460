import { Fq } from '#engine/tool/fq';
import { ErrorText, ToolBase } from '#engine/tool/toolBase';

/** Time of a frame that may be spent on creating objects. */
const maxMsPerFrame = 5;

/**
 * Objects that the server has announced but that aren't created yet, by `nGid`. A whole crowd at once would stop the
 * game for a moment, so each frame creates as many as it has time for. One that is needed meanwhile is created at once.
 */
export class PendingObjects {
  private readonly _creators = new Map<number, () => void>();

  get isEmpty(): boolean {
    return !this._creators.size;
  }

  Add(gid: number, create: () => void): void {
    this._creators.set(gid, create);
  }

  CreateNow(gid: number): void {
    const create = this._creators.get(gid);
    if (!create) return;
    // Removed first, since `create` looks for this object and others.
    this._creators.delete(gid);
    try {
      create();
    } catch (error) {
      Fq.Error(ErrorText(`arrival of ${gid}:`, error));
    }
  }

  CreateWithinFrameTime(): void {
    const end = ToolBase.GetTimer() + maxMsPerFrame;
    for (const gid of this._creators.keys()) {
      this.CreateNow(gid);
      if (ToolBase.GetTimer() >= end) return;
    }
  }

  Remove(gid: number): void {
    this._creators.delete(gid);
  }

  Clear(): void {
    this._creators.clear();
  }
}
