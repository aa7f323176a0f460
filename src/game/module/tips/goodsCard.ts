import type { MUIButton } from '#engine/ui/base/button';
import type { MUIImage } from '#engine/ui/base/image';
import type { MUILabel } from '#engine/ui/base/label';
import type { MUIPanel } from '#engine/ui/base/panel';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { GridTypeEnum } from '#game/data/gridEnums';
import type { Item } from '#game/data/item';
import { Mgr } from '#game/main/mgr';
import type { StallGoodsInfo } from '#game/module/stall/stallMessages';
import type { ItemLike } from '#game/utils/itemUtil';
import { type PriceInfo, PriceRow } from './priceRow';
import { ActionAt, buy, ItemOf, offer, type TipsAction, withdraw } from './tipsActions';

interface CardView extends MUIPanel {
  btnGoumai: MUIButton;
  labCue3: MUILabel;
  labNumber: MUILabel;
  imgGold: MUIImage;
}

const others = 1;
const { STALL, TRANSACTIONSGRID: forSale } = GridTypeEnum;

/** All about one thing that one has or could have: what can be done with it, and for how much. */
export const GoodsCard = <View extends new (...args: any[]) => CardView>(View: View) =>
  class extends View {
    override modelPanelType: number = MUIPanelModelType.ALPHABLACK;
    override isClosePanel = true;
    /** Only stands beside another card: it is worn in that one's place. */
    isAtt = false;
    price!: PriceRow;

    override Init(): void {
      super.Init();
      this.price = new PriceRow(this.labCue3, this.labNumber, this.imgGold);
    }

    Updatedata(given: ItemLike, gridType: number): void {
      const item = ItemOf(given);
      const isOffered = gridType === STALL;
      if (isOffered) this.price.Ask(item.itemModelId);
      else this.price.Leave();
      this.Fill(item, gridType, isOffered ? offer(() => this.price.price) : ActionAt(item, gridType), isOffered);
    }

    /** Goods of the market, or one's own. */
    override Update(goods?: StallGoodsInfo, mode?: number): void {
      if (!goods) return;
      const item = ItemOf(goods.iteminfo);
      if (mode === others) {
        this.price.Total(goods.gold);
        this.Fill(item, STALL, buy(goods), true);
      } else {
        this.price.Ask(item.itemModelId);
        this.Fill(item, forSale, withdraw(goods), true);
      }
    }

    UpdatePriceInfo(price: PriceInfo): void {
      this.price.Update(price);
    }

    Fill(item: Item, _gridType: number, action: TipsAction | null, _hasPrice: boolean): void {
      if (action) this.btnGoumai.SetTitleText(action.title);
      this.btnGoumai.OnClick(() => {
        if (action?.Act(item, this) !== true) Mgr.uiMgr.HidePanel(this);
      });
    }
  };
