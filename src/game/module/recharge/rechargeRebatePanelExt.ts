import { ScrollView } from '#engine/ui/base/scrollView';
import { Mgr } from '#game/main/mgr';
import { RechargeRebatePanel } from '#game/ui/recharge';
import { ShowRows } from '#game/utils/parts';
import { EnumActivityKey } from '#game/ways/activityKinds';
import { ActivityUtil } from '#game/ways/activityUtil';
import { RechargeRebateItemExt } from './rechargeRebateItemExt';

const rebateActivityKey = EnumActivityKey.M_REAL_DOUBLE_RECHARGE;
const rechargeTab = 1;
const offersPerRow = 4;
const gapPx = 2;

/** Recharge page (充值): the offers of gold for real money. */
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

  /** The number of an offer is its position in the server's list, from 1. */
  override Update(): void {
    Mgr.recharge.ShowCredit(this.labCredit);
    const [activity] = ActivityUtil.GetActivityList(rebateActivityKey, rechargeTab);
    const tiers = (activity && Mgr.dailyactivity.GetGradeInfoById(activity.activityId)) ?? [];
    ShowRows(
      this._list,
      RechargeRebateItemExt,
      tiers,
      (cell, tier, i) => cell.SetData(i + 1, tier),
      offersPerRow,
      gapPx,
    );
  }
}
