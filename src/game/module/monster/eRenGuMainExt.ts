import { Q_global } from '#game/data/bean/global';
import { ERenGuMain } from '#game/ui/timeactivities/erengu';
import { ItemUtil } from '#game/utils/itemUtil';
import { Gifts } from '#game/utils/parts';

const spoils = 1192;

/** The valley as it opens by the clock. */
export class ERenGuMainExt extends ERenGuMain {
  override Init(): void {
    super.Init();
    // The window's own button leads there.
    this.btnGo.visible = this.imgTips.visible = false;
    const Turn = () => {
      this.imgTips.visible = !this.imgTips.visible;
    };
    for (const part of [this.labCue, this.imgWenhao]) part.OnClick(Turn);
    const goods = ItemUtil.ParseReward(Q_global.Get(spoils)?.q_string_value);
    const { gridAward } = this;
    gridAward.x = (this.imgBg.width - gridAward.width * goods.length) / 2;
    Gifts(gridAward, goods);
  }
}
