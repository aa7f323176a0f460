import { Q_global } from '#game/data/bean/global';
import { Q_special } from '#game/data/bean/vip';
import { Mgr } from '#game/main/mgr';
import { TeQuanPanel } from '#game/ui/tequan';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { ShowRows } from '#game/utils/parts';
import { YuanOf } from '#game/ways/rechargeRules';
import { SpecialType } from './specialModMgr';
import { ConfirmPurchase, TeQuanFrameExt } from './teQuanFrameExt';

/** Id in `Q_global` of the price of all cards together. */
const bundlePriceGlobalId = 363;

/** Recharge page (至尊特权): the privilege cards, which can be bought one by one or all together. */
export class TeQuanPanelExt extends TeQuanPanel {
  override Init(): void {
    super.Init();
    const price = YuanOf(this._bundlePrice);
    this.labXianjia.SetText(`现价:${price}元`);
    this.btnBuy.OnClick(() => ConfirmPurchase(SpecialType.ALL_BUY, price));
    // Without a price the cards are only sold one by one.
    for (const part of [this.labXianjia, this.labYuanjia, this.btnBuy]) part.visible = !!price;
  }

  private get _bundlePrice(): number {
    return Q_global.Get(bundlePriceGlobalId)?.q_int_value ?? 0;
  }

  override OnShow(): void {
    super.OnShow();
    Mgr.special.SendReqSpecialDataInfoToGameMessage();
    MainButtonLight.ShowLight(this.btnBuy);
    this.Update();
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnBuy);
  }

  override Update(): void {
    const cards = Q_special.GetList();
    this.btnBuy.gray = this._bundlePrice > Mgr.recharge.creditInGold;
    Mgr.recharge.ShowCredit(this.labCredit);
    const frames = ShowRows(this.imgBG, TeQuanFrameExt, cards, (frame, card) => frame.SetData(card), cards.length);
    for (const [i, frame] of frames.entries())
      frame.x = (this.imgBG.width - frames.length * frame.width) / 2 + frame.width * i;
    this.labYuanjia.SetText(`原价:${YuanOf(cards.reduce((sum, { q_value }) => sum + Number(q_value), 0))}元`);
  }
}
