import { JiaoyiList } from '#game/ui/stall';
import { GridUtil } from '#game/utils/gridUtil';
import { ItemUtil } from '#game/utils/itemUtil';
import { TimeUtil } from '#game/utils/timeUtil';
import type { StallLogInfo } from './stallMessages';

const purchaseLogType = 1;
const saleColor = 0x6c3a14;
const purchaseColor = 0xb5382a;

/** One sale or purchase in the market's log. */
export class JiaoyiListExt extends JiaoyiList {
  SetData({ iteminfo, type, gold, taxGold, time }: StallLogInfo): void {
    const isBought = type === purchaseLogType;
    GridUtil.ShowItem(this.gridItem, iteminfo, { showsLock: false, opensDetails: false, showsCount: false });
    this.labNumber.SetText(iteminfo.num);
    this.labName.SetText(ItemUtil.GetItemName(iteminfo.itemModelId));
    this.labName.SetColor(ItemUtil.GetPaperColor(iteminfo.itemModelId));
    this.labGoumai.visible = isBought;
    this.labChushou.visible = !isBought;
    this.labMoney1.SetText(isBought ? -gold : gold);
    this.labMoney1.SetColor(isBought ? purchaseColor : saleColor);
    this.labTime.SetText(TimeUtil.GetDateStr(time, 'yyyy-MM-dd  hh:mm:ss'));
    this.labMoney.SetText(taxGold);
  }
}
