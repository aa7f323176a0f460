/*
 * Draws one level of the investment: its total, the part already claimed, and the button or
 * picture that fits its status.
 */
import { Mgr } from '#game/main/mgr';
import { GoldenInvestRewardItem } from '#game/ui/invest';
import { InvestTypeEnum, type LevelRow } from './investments';

export class GoldenInvestRewardItemExt extends GoldenInvestRewardItem {
  /**
   * Level of the row shown last; the click handler, attached once in Init, reads it at click time.
   */
  private _level = 0;

  override Init(): void {
    super.Init();
    this.btnGet.OnClick(() => Mgr.bank.SendReqBankLevelAwardToGameMessage(this._level));
  }

  SetData({ info, realGet, testGet, status }: LevelRow): void {
    this._level = info.q_level;
    this.labDes.SetString(info.q_introduce ?? '');
    this.labGongxian.SetText(testGet);
    // Seen only after a part payment: with 100 of 300 claimed, the text gets 100 and 200.
    this.labGongxian1.visible = realGet > 0 && realGet < testGet;
    this.labGongxian1.FormatHtmlText(realGet, testGet - realGet);
    this.labState.SetText(info.q_mark ?? '');
    this.btnGet.visible = this.imgLit.visible = status === InvestTypeEnum.INVEST_STATUS_ENGET;
    this.imgGeted.visible = status === InvestTypeEnum.INVEST_STATUS_GETED;
    this.imgUnReach.visible = status === InvestTypeEnum.INVEST_STATUS_UNREACH;
  }
}
