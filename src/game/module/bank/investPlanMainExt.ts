/*
 * Builds one frame for each day from a row of the global table, then marks it as claimed, due or
 * neither. The frames are made once in Init; Update only changes their marks and the button, from
 * the current day and the number of claimed days in Mgr.bank.weekInfo. The same button buys the
 * plan before the purchase and claims rewards afterwards.
 */
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { Q_global } from '#game/data/bean/global';
import { Extra } from '#game/data/extras';
import { Mgr } from '#game/main/mgr';
import { InvestPlanMain } from '#game/ui/invest';
import { ItemUtil } from '#game/utils/itemUtil';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import type { ItemEntry } from '#game/utils/parseUtil';
import { ParseUtil } from '#game/utils/parseUtil';
import { AddPart } from '#game/utils/parts';
import { InvestEnum } from './investments';
import { InvestPlanFrameExt } from './investPlanFrameExt';

const rewardsRowId = 1142;
const upperRowDays = 4;
const leftPx = 16;
const lowerRowPx = 13;
const rowGapPx = 23;
const columnGapPx = 10;

/** The window of the investment plan: rewards for each day of a week. */
export class InvestPlanMainExt extends InvestPlanMain {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  private _viewList: readonly InvestPlanFrameExt[] = [];

  override Init(): void {
    super.Init();
    const dailyRewards = ParseUtil.ReadList<ItemEntry[]>(Q_global.Get(rewardsRowId)?.q_string_value);
    this._viewList = dailyRewards.map((rewards, i) => {
      const day = AddPart(this.imgBg, InvestPlanFrameExt);
      // The first four days fill columns 0 to 3. Later ones start half a column in, so index 4
      // lands at 0.5 and index 6 at 2.5, which centres three days against the row of four.
      const column = i < upperRowDays ? i : i - upperRowDays + 1 / 2;
      day.setPosition(
        leftPx + (day.width + columnGapPx) * column,
        i < upperRowDays ? day.height + rowGapPx : lowerRowPx,
      );
      day.SetData(i + 1, ItemUtil.GetItemRewards(rewards));
      return day;
    });
    // Without it, the layout's own text stays.
    const priceText = Extra('investmentPlanText');
    if (priceText) this.labPrice.SetText(priceText);
    this.btnGo.OnClick(() => {
      if (Mgr.bank.weekInfo.indexDay) Mgr.bank.SendReqBankWeekAwardToGameMessage();
      else Mgr.bank.SendReqBankBuyWeekToGameMessage();
    });
  }

  override OnShow(): void {
    super.OnShow();
    Mgr.bank.SendReqBankInfoToGameMessage(InvestEnum.WEEK_INVEST);
    this.Update();
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnGo);
  }

  override Update(): void {
    const { indexDay, getRwardNum } = Mgr.bank.weekInfo;
    // The first test is needed because both numbers are 0 before the purchase, which would
    // otherwise pass for claimed.
    const isAllClaimed = indexDay > 0 && indexDay <= getRwardNum;
    this.btnGo.gray = isAllClaimed;
    this.btnGo.SetTitleText(isAllClaimed ? '已领取' : indexDay ? '领取' : '立即投资');
    if (isAllClaimed) MainButtonLight.HideLight(this.btnGo);
    else MainButtonLight.ShowLight(this.btnGo);
    // Only the next unclaimed day can be lit: on day 3 with 1 claimed, index 0 is claimed, 1 is
    // due and 2 has no mark.
    for (const [i, day] of this._viewList.entries()) day.SetState(i < getRwardNum, i === getRwardNum && i < indexDay);
  }
}
