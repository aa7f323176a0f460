import { Mgr } from '#game/main/mgr';
import type { ActivityVo } from '#game/module/dailyactivity/activityVo';
import { ConditionActivityInfo } from '#game/module/dailyactivity/dailyactivityRecords';
import { JiFenJiangLiFrame } from '#game/ui/xingyunzhuanpan';
import { GridUtil } from '#game/utils/gridUtil';
import { ItemUtil } from '#game/utils/itemUtil';
import { ActivityStatus } from '#game/ways/activityKinds';

/** A reward for reaching a number of points with the wheel. */
export class JiFenJiangLiFrameExt extends JiFenJiangLiFrame {
  private _activity: ActivityVo | null = null;

  override Init(): void {
    super.Init();
    this.btnLingQu.OnClick(() => {
      if (this._activity) Mgr.dailyactivity.SendReqDailyActivitiesGetRewardMessage(this._activity.activityId, 1);
    });
  }

  SetData(activity: ActivityVo, score: number): void {
    this._activity = activity;
    const { status, special } = activity;
    const reward = activity.GetRewardList()?.[0];
    const condition = special[0]?.beanInfo;
    const neededPoints = condition instanceof ConditionActivityInfo ? (condition.condition[0] ?? 0) : 0;
    GridUtil.ShowItem(this.grid1, reward);
    this.labName.FormatHtmlText(reward ? ItemUtil.GetItemName(reward.itemModelId) : '');
    this.prog1.setPercent(neededPoints ? (score / neededPoints) * 100 : 100);
    this.labNum.FormatHtmlText(score, neededPoints);
    this.imgWeiDaCheng.visible = status === ActivityStatus.LATER;
    this.btnLingQu.visible = status === ActivityStatus.READY;
    this.imgYiLingQu.visible = status === ActivityStatus.TAKEN;
  }
}
