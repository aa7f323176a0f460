import { RefreshWhileVisible } from '#engine/ui/base/refreshWhileVisible';
import { Mgr } from '#game/main/mgr';
import { BossDouble } from '#game/ui/huodong/hefuhuodong';
import { TimeUtil } from '#game/utils/timeUtil';
import type { ActivityPage } from './activityPage';
import type { ActivityVo } from './activityVo';

/** Promotion page: how long field bosses still drop twice as much. */
export class BossDoubleExt extends BossDouble implements ActivityPage {
  SetActivityList([{ endTime }]: readonly ActivityVo[]): void {
    const labels = [this.imglab1, this.imglab2, this.imglab3];
    let shownSeconds = -1;
    RefreshWhileVisible(this.imglab1, () => {
      const secondsLeft = Math.max(0, endTime - Math.trunc(Mgr.login.GetServerTime() / 1000));
      if (secondsLeft === shownSeconds) return;
      shownSeconds = secondsLeft;
      const parts = TimeUtil.SecondToDHMS4(secondsLeft);
      for (const [i, label] of labels.entries()) label.SetString(parts[i]);
    });
  }
}
