import { Mgr } from '#game/main/mgr';
import type { ActivityVo } from '#game/module/dailyactivity/activityVo';
import { DuiHuanShangChengFrame } from '#game/ui/xingyunzhuanpan';
import { GridUtil } from '#game/utils/gridUtil';
import { ItemUtil } from '#game/utils/itemUtil';

/** How often the player can still buy the reward. Infinite if the server names no limit. */
export const PurchasesLeft = ({ allTimes, timesLeft }: ActivityVo): number =>
  allTimes > 0 ? timesLeft : Number.POSITIVE_INFINITY;

/** One reward in the exchange shop of the wheel. */
export class DuiHuanShangChengFrameExt extends DuiHuanShangChengFrame {
  private _offer: ActivityVo | null = null;

  override Init(): void {
    super.Init();
    // The cell itself doesn't react to taps: the whole frame is the button.
    this.OnClick(() => {
      if (!this._offer) return;
      if (!PurchasesLeft(this._offer)) Mgr.tips.ShowNotice('已经换完');
      else Mgr.uiMgr.ShowPanelByType('GouMaiPanelExt').BuyItem(this._offer);
    });
  }

  SetData(offer: ActivityVo): void {
    this._offer = offer;
    const reward = offer.GetRewardList()?.[0];
    GridUtil.ShowItem(this.grid1, reward, { opensDetails: false });
    this.lab1.FormatHtmlText(reward ? ItemUtil.GetItemName(reward.itemModelId) : '');
    this.labNum.FormatHtmlText(offer.GetPriceText());
    const left = PurchasesLeft(offer);
    this.labLeft.visible = Number.isFinite(left);
    this.labLeft.FormatHtmlText(left);
    this.grid1.gray = this.imgHongDi.gray = !left;
  }
}
