import { ScrollView } from '#engine/ui/base/scrollView';
import { Mgr } from '#game/main/mgr';
import { RechargeRebatePanel } from '#game/ui/recharge';
import { Rows } from '#game/utils/parts';
import { ActivityUtil } from '#game/ways/activityUtil';
import { RechargeRebateItemExt } from './rechargeRebateItemExt';

const [rebate, firstTab] = [19, 1];
const [columns, gap] = [4, 2];

/** So much gold for so much money. */
export class RechargeRebatePanelExt extends RechargeRebatePanel {
  private _list!: ScrollView;

  override Init(): void {
    super.Init();
    this._list = new ScrollView(this.imgBg1.width, this.imgBg1.height);
    this.imgBg1.addChild(this._list);
  }

  override OnShow(): void {
    super.OnShow();
    this.Update();
  }

  /** The server knows a tier by its place in the list. */
  override Update(): void {
    Mgr.recharge.ShowCredit(this.labCredit);
    const [activity] = ActivityUtil.GetActivityList(rebate, firstTab);
    const tiers = (activity && Mgr.dailyactivity.GetGradeInfoById(activity.activityId)) ?? [];
    Rows(this._list, RechargeRebateItemExt, tiers, (cell, tier, i) => cell.SetData(i + 1, tier), columns, gap);
  }
}
