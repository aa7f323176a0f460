/*
 * Offers the one-time purchase of the investment by level and lists what each level pays. Showing
 * the page asks the server for the current state and draws the last known one at once. Update
 * reads everything afresh from Mgr.bank, so it can be called whenever that state changes.
 */
import type { ScrollView } from '#engine/ui/base/scrollView';
import { Mgr } from '#game/main/mgr';
import { GoldenInvestPanel } from '#game/ui/invest';
import { MainButtonLight } from '#game/utils/mainButtonLight';
import { ShowFigure, ShowRows } from '#game/utils/parts';
import { GoldenInvestRewardItemExt } from './goldenInvestRewardItemExt';
import { AddList, RequireGold, ShowInvested } from './investmentPage';
import { InvestEnum, LevelInvestmentPrice, SortedByStatus } from './investments';

/** The page of the investment by level, which pays back three times the price. */
export class GoldenInvestPanelExt extends GoldenInvestPanel {
  private _list!: ScrollView;

  override Init(): void {
    super.Init();
    this._list = AddList(this.imgBg1);
    this.labInvestNeed.FormatHtmlText(LevelInvestmentPrice());
    this.btnInvest.OnClick(() => this._BuyInvestment());
  }

  override OnShow(): void {
    super.OnShow();
    Mgr.bank.SendReqBankInfoToGameMessage(InvestEnum.LEVEL_INVEST);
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
    return Mgr.bank.level.buyLevelGold > 0;
  }

  /**
   * An investment that was already bought is turned down first. Otherwise RequireGold either lets
   * the purchase go out, or shows its dialog and nothing is sent.
   */
  private _BuyInvestment(): void {
    const price = LevelInvestmentPrice();
    if (this._isInvest) Mgr.tips.ShowNotice('你已投资过此档位');
    else if (RequireGold(price)) Mgr.bank.SendReqBankBuyLevelToGameMessage(price);
  }

  override Update(): void {
    const { _isInvest: isInvest } = this;
    ShowInvested(this.btnInvest, isInvest);
    // Without a price nothing is for sale.
    this.btnInvest.visible = !!LevelInvestmentPrice();
    // Reads the visibility set just above, so both labels vanish after the purchase and also when
    // there is no price.
    this.labInvested.visible = this.labInvestNeed.visible = !isInvest && this.btnInvest.visible;
    this.labInvested1.visible = isInvest;
    this.labInvested1.FormatHtmlText(Mgr.bank.level.buyLevelGold);
    // The status numbers give the order: 4 is claimable, 5 not reached, 6 claimed.
    ShowRows(this._list, GoldenInvestRewardItemExt, SortedByStatus(Mgr.bank.LevelRows()), (row, level) =>
      row.SetData(level),
    );
  }
}
