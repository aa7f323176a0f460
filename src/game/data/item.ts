import type { Long } from '#engine/net/long';
import { TimeUtil } from '#game/utils/timeUtil';
import { Q_item } from './bean/items';

/** One item as bags, rewards and shops show it. All that its model says is in the item table. */
export class Item {
  /** None for what isn't anybody's yet. */
  itemId: Long | null = null;
  itemModelId = 0;
  itemNum = 0;
  itemBind = 0;
  gridId = 0;
  /** Strengthening. */
  itemLevel = 0;
  reinLv = 0;
  job = 0;
  private _overdueTime = 0;

  GetModel(): Q_item | undefined {
    return Q_item.Get(this.itemModelId);
  }

  SetOverdueTime(seconds: number): void {
    this._overdueTime = seconds;
  }

  /** In seconds since 1970, on the server's clock; 0 for never. */
  GetOverdueTime(): number {
    return this._overdueTime;
  }

  IsOverdue(): boolean {
    return this._overdueTime !== 0 && TimeUtil.GetDeltaSecondsAtServerNow(this._overdueTime) < 0;
  }
}
