import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { Mark } from '#game/utils/mark';
import {
  ReqBankBuyLevelToGameMessage,
  ReqBankBuyMonthToGameMessage,
  ReqBankBuyWeekToGameMessage,
  ReqBankInfoToGameMessage,
  ReqBankLevelAwardToGameMessage,
  ReqBankMonthAwardToGameMessage,
  ReqBankWeekAwardToGameMessage,
  ResBankLevelInfoToClientMessage,
  ResBankMonthInfoToClientMessage,
  ResBankWeekInfoToClientMessage,
} from './bankMessages';
import { CountClaimable, InvestEnum, LevelRows, MonthRows } from './investments';

/** Requests of the same type within this time are sent once. */
const repeatedRequestMs = 300;

/** Investments: the player pays gold once and gets more back, by level, by day, or as rewards of a week. */
export class BankModMgr {
  month = new ResBankMonthInfoToClientMessage();
  level = new ResBankLevelInfoToClientMessage();
  /** False until the server has sent the investment by level. It may offer none. */
  isLevelInvestmentOffered = false;
  weekInfo = new ResBankWeekInfoToClientMessage();
  readonly levelWarn = new Mark(() => CountClaimable(this.LevelRows()));
  readonly monthMark = new Mark(() => CountClaimable(this.MonthRows()));
  /** The red dot of the plan for a week, which has a button of its own. */
  readonly mark = new Mark(() => this.weekInfo.indexDay > this.weekInfo.getRwardNum);

  OnGameEntered(): void {
    this.RequestInvestments();
  }

  Reset(): void {
    this.month = new ResBankMonthInfoToClientMessage();
    this.level = new ResBankLevelInfoToClientMessage();
    this.weekInfo = new ResBankWeekInfoToClientMessage();
  }

  LevelRows = () => LevelRows(Mgr.player.mainPlayer.attributeData.level, this.level);
  MonthRows = () => MonthRows(Mgr.login.GetServerTime(), this.month);

  RecvResBankMonthInfoToClientMessage(message: ResBankMonthInfoToClientMessage): void {
    this.month = message;
    this._UpdateMark(this.monthMark);
  }

  RecvResBankLevelInfoToClientMessage(message: ResBankLevelInfoToClientMessage): void {
    this.level = message;
    this.isLevelInvestmentOffered = true;
    this._UpdateMark(this.levelWarn);
  }

  private _UpdateMark(mark: Mark): void {
    mark.Changed();
    Mgr.uiMgr.GetPanelByType('RechargePanelExt')?.UpdateSoon();
  }

  RecvResBankWeekInfoToClientMessage(message: ResBankWeekInfoToClientMessage): void {
    this.weekInfo = message;
    this.mark.Changed();
    Mgr.uiMgr.GetPanelByType('InvestPlanMainExt')?.UpdateSoon();
  }

  RequestInvestments(): void {
    this.SendReqBankInfoToGameMessage(InvestEnum.LEVEL_INVEST);
    this.SendReqBankInfoToGameMessage(InvestEnum.MONTHCARD_INVEST);
  }

  /** A window and its page call this in the same moment; one request is sent. */
  SendReqBankInfoToGameMessage(type: number): void {
    if (!TimerUtil.BlockTime(`bank${type}`, repeatedRequestMs)) Mgr.msgMgr.Send(new ReqBankInfoToGameMessage({ type }));
  }

  SendReqBankBuyMonthToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqBankBuyMonthToGameMessage());
  }

  SendReqBankMonthAwardToGameMessage(day: number): void {
    Mgr.msgMgr.Send(new ReqBankMonthAwardToGameMessage({ day }));
  }

  SendReqBankBuyLevelToGameMessage(gold: number): void {
    Mgr.msgMgr.Send(new ReqBankBuyLevelToGameMessage({ gold }));
  }

  SendReqBankLevelAwardToGameMessage(level: number): void {
    Mgr.msgMgr.Send(new ReqBankLevelAwardToGameMessage({ level }));
  }

  SendReqBankBuyWeekToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqBankBuyWeekToGameMessage());
  }

  SendReqBankWeekAwardToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqBankWeekAwardToGameMessage());
  }
}
