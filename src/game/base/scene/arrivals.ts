import { Fq } from '#engine/tool/fq';
import { ErrorText, ToolBase } from '#engine/tool/toolBase';

/** Of a frame, in milliseconds. */
const share = 5;

/**
 * Who has been told of and isn't made yet, by number. A whole crowd made within one frame would halt the game: so each
 * frame makes as many as it has time for, and whoever is asked for meanwhile comes at once.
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
    // First, since it asks for others, and for itself.
    this._makers.delete(gid);
    try {
      make();
    } catch (error) {
      Fq.Error(ErrorText(`arrival of ${gid}:`, error));
    }
  }

  MakeSome(): void {
    const end = ToolBase.GetTimer() + share;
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
