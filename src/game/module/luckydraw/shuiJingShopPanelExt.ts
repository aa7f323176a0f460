import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { ScrollView } from '#engine/ui/base/scrollView';
import { EnumMoney } from '#game/data/attributeIds';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { ShuiJingShopPanel } from '#game/ui/luckydraw';
import { ShowFigure, ShowRows } from '#game/utils/parts';
import { EnumShopType, ShopUtil } from '#game/utils/shopUtil';
import { TextUtil } from '#game/utils/textUtil';
import { ShuiJingShoplistExt } from './shuiJingShoplistExt';

const { CRYSTAL_SHOP } = EnumShopType;
const maxMoneyDigits = 7;

/** The shop whose currency are crystals from treasure hunts. */
export class ShuiJingShopPanelExt extends ShuiJingShopPanel {
  override modelPanelType: number = MUIPanelModelType.BLUR;
  private _list!: ScrollView;

  override Init(): void {
    super.Init();
    this._list = new ScrollView(this.imgContent.width, this.imgContent.height);
    this.imgContent.addChild(this._list);
    this.imgKuang.OnClick(() => Mgr.uiMgr.ShowPanelByType('MoneyTipsExt').SetMoney(EnumMoney.CRYSTAL, this.imgKuang));
    GameEventMgr.AddEventListener(this, EnumEventType.GAME_GOODS_CHANGED, () => this.UpdateMoney());
  }

  override OnShow(): void {
    super.OnShow();
    ShowFigure(this.imgModel, 'swordSpirit', 1.2, [0, 60]);
    Mgr.shop.SendReqShopListMessage(CRYSTAL_SHOP);
    this.Update();
  }

  override Update(): void {
    this.UpdateMoney();
    this.ArryGoods();
  }

  ArryGoods(): void {
    const FillCell = (cell: ShuiJingShoplistExt, goods: (typeof list)[number]) => {
      cell.SetGoods(goods);
      cell.OnClick(() => Mgr.uiMgr.ShowPanelByType('BuyPanelExt').SetData(goods));
    };
    const list = Mgr.shop.GetGoodsByHs(CRYSTAL_SHOP) ?? [];
    ShowRows(this._list, ShuiJingShoplistExt, list, FillCell, 2);
  }

  UpdateMoney(): void {
    this.labShuZi.SetText(TextUtil.NumberCutLength(ShopUtil.GetMoneyByShop(CRYSTAL_SHOP), maxMoneyDigits));
  }
}
