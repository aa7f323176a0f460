import type { ScrollView } from '#engine/ui/base/scrollView';
import { Mgr } from '#game/main/mgr';
import { RechargeTypeEnum } from '#game/module/recharge/rechargePages';
import { MonthCardInvestPanel } from '#game/ui/invest';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { ShowFigure, ShowRows } from '#game/utils/parts';
import { AddList, RequireGold, ShowInvested } from './investmentPage';
import { InvestEnum, MonthPriceAndDays, SortedByStatus } from './investments';
import { MonthCardInvestRewardItemExt } from './monthCardInvestRewardItemExt';

/** The page of the investment by month, which pays back some gold at once and more each day. */
export class MonthCardInvestPanelExt extends MonthCardInvestPanel {
  private _list!: ScrollView;

  override Init(): void {
    super.Init();
    this._list = AddList(this.imgBg1);
    const [price] = MonthPriceAndDays();
    this.labCue.SetText(`仅需投资${price}元宝，大量返利每日领！多倍回馈，开服必购！`);
    // Without a price nothing is for sale.
    this.labCue.visible = this.btnInvest.visible = !!price;
    this.btnInvest.OnClick(() => this._BuyInvestment());
  }

  override OnShow(): void {
    super.OnShow();
    Mgr.bank.SendReqBankInfoToGameMessage(InvestEnum.MONTHCARD_INVEST);
    ShowFigure(this.imgModel, 'goldToad');
    this.Update();
    // Rewards that can be claimed are at the top.
    this._list.ScrollToTop();
  }

  override OnHide(): void {
    super.OnHide();
    MainButtonLight.HideLight(this.btnInvest);
  }

  private get _isInvest(): boolean {
    return Mgr.bank.month.buyMonthTime > 0;
  }

  /** Buys the investment. Once it has been bought, the button leads to the investment by level. */
  private _BuyInvestment(): void {
    if (this._isInvest) Mgr.uiMgr.GetPanelByType('RechargePanelExt')?.ChangePanel(RechargeTypeEnum.TYPE_INVEST_GOLEDEN);
    else if (RequireGold(MonthPriceAndDays()[0])) Mgr.bank.SendReqBankBuyMonthToGameMessage();
  }

  override Update(): void {
    const { _isInvest: isInvest } = this;
    ShowInvested(this.btnInvest, isInvest);
    this.labInvest.visible = !isInvest && this.btnInvest.visible;
    this.labInvest1.visible = isInvest;
    ShowRows(this._list, MonthCardInvestRewardItemExt, SortedByStatus(Mgr.bank.MonthRows()), (row, day) =>
      row.SetData(day),
    );
  }
}
