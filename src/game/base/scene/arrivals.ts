import { Fq } from '#engine/tool/fq';
import { ErrorText, ToolBase } from '#engine/tool/toolBase';

/** Time of a frame that may be spent on creating objects. */
const maxMsPerFrame = 5;

/**
 * Objects that the server has announced but that aren't created yet, by `nGid`. A whole crowd at once would stop the
 * game for a moment, so each frame creates as many as it has time for. One that is needed meanwhile is created at once.
 */
export class Arrivals {
  private readonly _makers = new Map<number, () => void>();

  get isEmpty(): boolean {
    return !this._makers.size;
  }

  Add(gid: number, make: () => void): void {
    this._makers.set(gid, make);
  }

  Make(gid: number): void {
    const make = this._makers.get(gid);
    if (!make) return;
    // Removed first, since `make` looks for this object and others.
    this._makers.delete(gid);
    try {
      make();
    } catch (error) {
      Fq.Error(ErrorText(`arrival of ${gid}:`, error));
    }
  }

  MakeSome(): void {
    const end = ToolBase.GetTimer() + maxMsPerFrame;
    for (const gid of this._makers.keys()) {
      this.Make(gid);
      if (ToolBase.GetTimer() >= end) return;
    }
  }

  Drop(gid: number): void {
    this._makers.delete(gid);
  }

  Clear(): void {
    this._makers.clear();
  }
}
