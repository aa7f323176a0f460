import { ShichangList } from '#game/ui/stall';
import { GridUtil } from '#game/utils/gridUtil';
import { ItemUtil } from '#game/utils/itemUtil';
import type { StallGoodsInfo } from './stallMessages';

/** One listing in the market's search results. */
export class ShichangListExt extends ShichangList {
  SetData({ playerId, iteminfo, gold, goodsIndex }: StallGoodsInfo): void {
    // Listings move up when others buy, so a tap counts only for the listing that was under the finger.
    this.SetSubject(`${playerId} ${goodsIndex}`);
    const { itemModelId, num } = iteminfo;
    GridUtil.ShowItem(this.gridItem, iteminfo, { opensDetails: false, showsCount: false });
    GridUtil.AddFightTag(iteminfo, this.gridItem);
    this.labNumber.SetText(num);
    this.labName.SetText(ItemUtil.GetItemName(itemModelId));
    this.labName.SetColor(ItemUtil.GetSoftColor(itemModelId));
    this.labMoney.SetText(Math.ceil(gold / num));
    this.labMoney1.SetText(gold);
  }
}
