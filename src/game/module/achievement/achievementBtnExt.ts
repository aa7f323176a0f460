import type { Q_achievement } from '#game/data/bean/achievements';
import { Mgr } from '#game/main/mgr';
import { AchievementBtn } from '#game/ui/achievement';

export class AchievementBtnExt extends AchievementBtn {
  type = 0;

  SetData([[first]]: readonly (readonly Q_achievement[])[]): void {
    this.type = first.q_subfield;
    this.sbtn1.SetText(first.q_subfield_name || ' ');
    Mgr.achievement.MarkOf(this.type).ShowOnDot(this.imgCue);
  }
}
