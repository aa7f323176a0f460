import { Mgr } from '#game/main/mgr';
import type { ActivityVo } from '#game/module/dailyactivity/activityVo';
import { ExchangeActivityInfo } from '#game/module/dailyactivity/dailyactivityRecords';
import { DuiHuanShangChengFrame } from '#game/ui/xingyunzhuanpan';
import { GridUtil } from '#game/utils/gridUtil';
import { ItemUtil } from '#game/utils/itemUtil';

/** "[[currency,price]]": the price of the first pair, as it is written there. */
export function PriceOf({ special }: ActivityVo): string {
  const demand = special[0]?.beanInfo;
  const text = demand instanceof ExchangeActivityInfo ? (demand.items ?? '') : '';
  return text.split(',')[1]?.replace(/\]/g, '') ?? '';
}

/** A thing on a shelf. */
export class DuiHuanShangChengFrameExt extends DuiHuanShangChengFrame {
  private _offer: ActivityVo | null = null;

  override Init(): void {
    super.Init();
    this.grid1.OnClick(() => {
      if (this._offer) Mgr.uiMgr.ShowPanelByType('GouMaiPanelExt').BuyItem(this._offer);
    });
  }

  SetData(offer: ActivityVo): void {
    this._offer = offer;
    const good = offer.GetRewardList()?.[0];
    GridUtil.SetItemGrid(this.grid1, good, null, null, null, false);
    this.lab1.FormatHtmlText(good ? ItemUtil.GetItemName(good.itemModelId) : '');
    this.labNum.FormatHtmlText(PriceOf(offer));
  }
}
