/*
 * Shows one day of the plan with its rewards and its claimed or due mark.
 */
import type { Item } from '#game/data/item';
import { InvestPlanFrame } from '#game/ui/invest';
import { ShowItems } from '#game/utils/parts';

export class InvestPlanFrameExt extends InvestPlanFrame {
  SetData(day: number, rewards: readonly Item[]): void {
    this.labDay.FormatHtmlText(day);
    // Centres the rewards, taking `gridAward.width` as one cell: two cells of 40 in a width of 100
    // start at 10.
    this.gridAward.x = (this.width - rewards.length * this.gridAward.width) / 2;
    ShowItems(this.gridAward, rewards);
    this.SetState(false, false);
  }

  SetState(isClaimed: boolean, isDue: boolean): void {
    this.imgGet.visible = isClaimed;
    this.imgLit.visible = isDue;
  }
}
