import { ActivitiesBtn } from '#game/ui/dailyactivity/btnlist';
import { ActivityUtil } from '#game/ways/activityUtil';
import type { ActivityVo } from './activityVo';

/** The name of a tab, with a dot while something on it can be taken. */
export class ActivitiesBtnExt extends ActivitiesBtn {
  UpdateNotice(list: readonly ActivityVo[]): void {
    this.imgDuanzhaoWarn.visible = ActivityUtil.IsRewardStatus(list);
  }
}
