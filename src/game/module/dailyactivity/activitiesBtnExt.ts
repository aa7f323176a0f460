import { ActivitiesBtn } from '#game/ui/dailyactivity/btnlist';
import { ActivityUtil } from '#game/ways/activityUtil';
import type { ActivityVo } from './activityVo';

/** The tab of a promotion, with a red dot while it has a reward. */
export class ActivitiesBtnExt extends ActivitiesBtn {
  UpdateNotice(list: readonly ActivityVo[]): void {
    this.imgDuanzhaoWarn.visible = ActivityUtil.IsRewardStatus(list);
  }
}
