/*
 * Draws one day of the investment by month: its reward, its label and the button or picture that
 * fits its status.
 */
import { Q_play_freely } from '#game/data/bean/vip';
import { Mgr } from '#game/main/mgr';
import { MonthCardInvestRewardItem } from '#game/ui/invest';
import { ParseUtil } from '#game/utils/parseUtil';
import { InvestTypeEnum, type MonthRow } from './investments';

export class MonthCardInvestRewardItemExt extends MonthCardInvestRewardItem {
  private _order = 0;

  override Init(): void {
    super.Init();
    this.btnGet.OnClick(() => Mgr.bank.SendReqBankMonthAwardToGameMessage(this._order));
  }

  SetData({ day, status }: MonthRow): void {
    // Kept for the click handler, which claims the day shown last.
    this._order = day;
    // Only the first item of the day's reward is shown; if there is none, the number is 0.
    const [reward] = ParseUtil.ReadItems(Q_play_freely.Get(day)?.q_reward ?? null);
    this.labGongxian.SetText(reward?.num ?? 0);
    this.labDes.SetString(day ? `第 <font color='#5abb5c'>${day}</font> 天可领取奖励` : '投资立即返利');
    this.btnGet.visible = this.imgLit.visible = status === InvestTypeEnum.INVEST_STATUS_ENGET;
    this.imgGeted.visible = status === InvestTypeEnum.INVEST_STATUS_GETED;
    this.imgUnReach.visible = status === InvestTypeEnum.INVEST_STATUS_UNREACH;
  }
}
