import type { Q_achievement } from '#game/data/bean/achievements';
import { Mgr } from '#game/main/mgr';
import { AchievementBtn2 } from '#game/ui/achievement';

/** A subcategory. */
export class AchievementBtn2Ext extends AchievementBtn2 {
  private _row: Q_achievement | null = null;

  SetData(row: Q_achievement, hasReward: boolean): void {
    this._row = row;
    this.sbtnInfo.SetText(row.q_smaller_subfield_name ?? '');
    this.imgCue.visible = hasReward;
  }

  UpdataCanGetRaward(): void {
    const { q_subfield: category, q_smaller_subfield: subcategory } = this._row!;
    this.imgCue.visible = Mgr.achievement.HaveRawardCanGetBySubBtn(category, subcategory);
  }
}
