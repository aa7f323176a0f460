/*
 * Fills the event's page once, in Init: the opening times as text and the rewards as a centred row
 * of items. After that, only the help picture changes: taps toggle it, and hiding the page closes
 * it.
 */
import { Q_global } from '#game/data/bean/global';
import { EnumZoneActiveType } from '#game/module/majorevents/enumZoneActiveType';
import { WeeklyTimesText } from '#game/module/majorevents/timeSlots';
import { ERenGuMain } from '#game/ui/timeactivities/erengu';
import { ItemUtil } from '#game/utils/itemUtil';
import { ShowItems } from '#game/utils/parts';

const rewardGlobalId = 1192;

/** Page of the villains' valley (恶人谷) during its timed event. */
export class ERenGuMainExt extends ERenGuMain {
  override Init(): void {
    super.Init();
    // The window has a button that leads there.
    this.btnGo.visible = this.imgTips.visible = false;
    this.labTime.SetString(WeeklyTimesText(EnumZoneActiveType.TYPE_ERENGU));
    const ToggleHelp = () => {
      this.imgTips.visible = !this.imgTips.visible;
    };
    // The label and the picture share one handler, so a tap on either closes what the other has
    // opened.
    for (const part of [this.labCue, this.imgWenhao]) part.OnClick(ToggleHelp);
    const goods = ItemUtil.ParseReward(Q_global.Get(rewardGlobalId)?.q_string_value);
    const { gridAward } = this;
    // The grid's width counts as that of one item. With a background of 600, a grid of 80 and 3
    // goods, x is (600 - 240) / 2 = 180.
    gridAward.x = (this.imgBg.width - gridAward.width * goods.length) / 2;
    ShowItems(gridAward, goods);
  }

  override OnHide(): void {
    super.OnHide();
    this.imgTips.visible = false;
  }
}
