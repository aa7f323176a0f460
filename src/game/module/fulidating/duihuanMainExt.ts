import { ScrollView } from '#engine/ui/base/scrollView';
import { EnumEventType } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { DuihuanMain } from '#game/ui/fulidating';
import { ShowRows } from '#game/utils/parts';
import { EnumShopType } from '#game/utils/shopUtil';
import { FulidatingDuihuanExt } from './fulidatingDuihuanExt';

const { EXCHANGE_SHOP } = EnumShopType;

/** Welfare page (红装兑换): exchanges tickets for gear. */
export class DuihuanMainExt extends DuihuanMain {
  private _list!: ScrollView;

  override Init(): void {
    super.Init();
    this._list = new ScrollView(this.imgBg.width, this.imgBg.height);
    this.imgBg.addChild(this._list);
    this.UpdateOn(EnumEventType.GAME_GOODS_CHANGED);
  }

  override OnShow(): void {
    super.OnShow();
    Mgr.shop.duihuanPanel = this;
    Mgr.shop.SendReqShopListMessage(EXCHANGE_SHOP);
    this.ShowFrame();
  }

  override OnHide(): void {
    super.OnHide();
    Mgr.shop.duihuanPanel = null;
  }

  override Update(): void {
    this.ShowFrame();
  }

  ShowFrame(): void {
    const goods = Mgr.shop.GetGoodsByHs(EXCHANGE_SHOP) ?? [];
    ShowRows(this._list, FulidatingDuihuanExt, goods, (row, one) => row.SetData(one));
  }
}
