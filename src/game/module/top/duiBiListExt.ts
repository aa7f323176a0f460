import { FightPowerUtils, type SubPower } from '#game/module/fightpower/fightPowerUtils';
import { DuiBiList } from '#game/ui/top';
import { ShowPowerComparison } from './comparison';

/** A part of a category in the comparison of two players. */
export class DuiBiListExt extends DuiBiList {
  InitData({ name, main, sub, powerOther, powerSelf }: SubPower): void {
    this.labCue.SetText(name);
    ShowPowerComparison(
      [this.labNumber1, this.progJindutiao1, powerOther],
      [this.labNumber2, this.progJindutiao2, powerSelf],
    );
    this.btnTisheng.visible = FightPowerUtils.IsOpen(main, sub);
    this.btnTisheng.OnClick(() => FightPowerUtils.OpenPanel(main, sub));
  }
}
