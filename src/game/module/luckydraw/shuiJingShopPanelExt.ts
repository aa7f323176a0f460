import { MUIPanel } from '#engine/ui/base/panel';
import { MUIPanelModelType } from '#engine/ui/base/panelEnums';
import { ScrollView } from '#engine/ui/base/scrollView';
import { UIModel } from '#game/base/effect/uiModel';
import { EnumMoney } from '#game/data/attributeIds';
import { EnumResline } from '#game/data/enumResline';
import { EnumEventType, GameEventMgr } from '#game/main/gameEvent';
import { Mgr } from '#game/main/mgr';
import { ShuiJingShopPanel } from '#game/ui/luckydraw';
import { ShowRows } from '#game/utils/parts';
import { EnumShopType, ShopUtil } from '#game/utils/shopUtil';
import { TextUtil } from '#game/utils/textUtil';
import { ShuiJingShoplistExt } from './shuiJingShoplistExt';

const { CRYSTAL_SHOP } = EnumShopType;
const keeperModelId = 4;
const keeperBottomPx = 60;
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
    const keeper = new UIModel(keeperModelId, EnumResline.JIANLING);
    keeper.setPosition(this.imgModel.width / 2, keeperBottomPx);
    this.imgModel.addChild(keeper);
    MUIPanel.CallOnClose(this.imgModel, () => keeper.Dispose());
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
