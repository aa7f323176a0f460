import type { Item } from '#game/data/item';
import { InvestPlanFrame } from '#game/ui/invest';
import { Gifts } from '#game/utils/parts';

export class InvestPlanFrameExt extends InvestPlanFrame {
  SetData(day: number, gifts: readonly Item[]): void {
    this.labDay.FormatHtmlText(day);
    this.gridAward.x = (this.width - gifts.length * this.gridAward.width) / 2;
    Gifts(this.gridAward, gifts);
    this.SetState(false, false);
  }

  SetState(isTaken: boolean, isDue: boolean): void {
    this.imgGet.visible = isTaken;
    this.imgLit.visible = isDue;
  }
}
