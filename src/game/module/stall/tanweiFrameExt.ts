import { Mgr } from '#game/main/mgr';
import { TanweiFrame } from '#game/ui/stall';
import { GridUtil } from '#game/utils/gridUtil';
import { ItemUtil } from '#game/utils/itemUtil';
import type { StallGoodsInfo } from './stallMessages';
import { StallTips } from './stallModMgr';

/** One of the player's own listings. */
export class TanweiFrameExt extends TanweiFrame {
  SetData(goods: StallGoodsInfo): void {
    const { iteminfo, gold, goodsIndex } = goods;
    this.SetSubject(goodsIndex);
    GridUtil.ShowItem(this.gridItem, iteminfo, { opensDetails: false });
    this.labName.SetText(ItemUtil.GetItemName(iteminfo.itemModelId));
    this.labName.SetColor(ItemUtil.GetSoftColor(iteminfo.itemModelId));
    this.labNumber.SetText(gold);
    this.OnClick(() => Mgr.stall.StallItemShowTips(goods, StallTips.TAKE_DOWN));
  }
}
