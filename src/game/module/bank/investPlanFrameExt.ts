import { InvestPlanFrame } from '#game/ui/invest';
import { Gifts } from '#game/utils/parts';

export class InvestPlanFrameExt extends InvestPlanFrame {
  SetData(day: number, gifts: readonly { mod: number; num: number }[]): void {
    this.labDay.FormatHtmlText(day);
    this.gridAward.x = (this.width - gifts.length * this.gridAward.width) / 2;
    Gifts(
      this.gridAward,
      gifts.map(({ mod, num }) => [mod, num]),
    );
    this.SetState(false, false);
  }

  SetState(isTaken: boolean, isDue: boolean): void {
    this.imgGet.visible = isTaken;
    this.imgLit.visible = isDue;
  }
}
