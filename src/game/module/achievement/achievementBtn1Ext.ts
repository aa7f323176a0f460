import type { Q_achievement } from '#game/data/bean/achievements';
import { AchievementBtn1 } from '#game/ui/achievement';

/** A category whose subcategories are folded in below it. */
export class AchievementBtn1Ext extends AchievementBtn1 {
  SetData({ q_subfield_name }: Q_achievement): void {
    this.btn1.SetTitleText(q_subfield_name ?? '');
  }

  SetCanGetRaward(hasReward: boolean): void {
    this.imgCue.visible = hasReward;
  }
}
