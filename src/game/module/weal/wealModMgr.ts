import { Q_upgrade } from '#game/data/bean/vip';
import { Mgr } from '#game/main/mgr';
import { Mark } from '#game/utils/mark';
import {
  ReqFeedBackToGameMessage,
  ReqFirstRechargeAwardToGameMessage,
  ReqGetLandInfoToGameMessage,
  ReqGetLandRewardToGameMessage,
  ReqUpGradeInfoToGameMessage,
  ReqUpGradeRewardToGameMessage,
  type ResFeedBackToClinetMessage,
  type ResFirstRechargeInfoToClientMessage,
  type ResGetLandInfoToGameMessage,
  type ResGetLandRewardToClinetMessage,
  type ResUpGradeInfoToGameMessage,
  type ResUpGradeRewardToClinetMessage,
} from './wealMessages';

const days = 7;

/** What waits for who comes back: seven days of presents, one for many levels, and a box for complaints. */
export class WealModMgr {
  landDay = 0;
  /** The days whose presents have been taken. */
  landGifts: readonly number[] = [];
  levelGifts: readonly number[] = [];
  /** 0 as long as he may write. */
  canFeedBack = 0;
  firstRechargheInfo: ResFirstRechargeInfoToClientMessage | null = null;
  /** The dot on the button of the seven days. */
  readonly mark = new Mark(() => Math.min(days, this.landDay) > this.landGifts.length);
  /** Once all have been taken, the button has nothing to offer. */
  readonly areDaysLeft = new Mark(() => this.landGifts.length < days);
  readonly levelWarn = new Mark(() => {
    const { level } = Mgr.player.mainPlayer.attributeData;
    return Q_upgrade.GetList().some(({ q_id, q_level }) => q_level <= level && !this.levelGifts.includes(q_id));
  });

  Entered(): void {
    this.SendReqGetLandInfoToGameMessage();
    this.SendReqUpGradeInfoToGameMessage();
  }

  Reset(): void {
    this.landDay = this.canFeedBack = 0;
    this.landGifts = this.levelGifts = [];
    this.firstRechargheInfo = null;
  }

  RecvResUpGradeInfoToGameMessage({ giftId }: ResUpGradeInfoToGameMessage): void {
    this._TakeLevels(giftId);
  }

  RecvResUpGradeRewardToClinetMessage({ giftId }: ResUpGradeRewardToClinetMessage): void {
    this._TakeLevels([...this.levelGifts, giftId]);
  }

  private _TakeLevels(gifts: readonly number[]): void {
    this.levelGifts = gifts;
    this.levelWarn.Changed();
    Mgr.uiMgr.GetPanelByType('FulidatingPanelExt')?.UpdateSoon();
  }

  RecvResGetLandInfoToGameMessage({ landDay, giftId }: ResGetLandInfoToGameMessage): void {
    this.landDay = landDay;
    this._TakeDays(giftId);
  }

  RecvResGetLandRewardToClinetMessage({ giftId }: ResGetLandRewardToClinetMessage): void {
    this._TakeDays([...new Set([...this.landGifts, giftId])]);
  }

  private _TakeDays(gifts: readonly number[]): void {
    this.landGifts = gifts;
    this.mark.Changed();
    this.areDaysLeft.Changed();
    Mgr.uiMgr.GetPanelByType('QiridengluPanelExt')?.UpdateSoon();
  }

  RecvResFeedBackToClinetMessage({ submit }: ResFeedBackToClinetMessage): void {
    this.canFeedBack = submit;
    Mgr.uiMgr.GetPanelByType('FulidatingPanelExt')?.RefreshBtn();
  }

  RecvResFirstRechargeInfoToClientMessage(info: ResFirstRechargeInfoToClientMessage): void {
    this.firstRechargheInfo = info;
    if (Mgr.uiMgr.IsPanelShowByName('MeiRiYiYuanExt')) Mgr.uiMgr.GetPanelByType('MeiRiYiYuanExt')!.UpdatePanel();
  }

  SendReqUpGradeInfoToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqUpGradeInfoToGameMessage());
  }

  SendReqUpGradeRewardToGameMessage(giftId: number): void {
    Mgr.msgMgr.Send(new ReqUpGradeRewardToGameMessage({ giftId }));
  }

  SendReqGetLandInfoToGameMessage(): void {
    Mgr.msgMgr.Send(new ReqGetLandInfoToGameMessage());
  }

  SendReqGetLandRewardToGameMessage(giftId: number, type = 0): void {
    Mgr.msgMgr.Send(new ReqGetLandRewardToGameMessage({ giftId, type }));
  }

  SendReqFeedBackToGameMessage(satisfied: number, context: string): void {
    Mgr.msgMgr.Send(new ReqFeedBackToGameMessage({ satisfied, context }));
  }

  SendReqFirstRechargeAwardToGameMessage(day: number, gold: number): void {
    Mgr.msgMgr.Send(new ReqFirstRechargeAwardToGameMessage({ day, gold }));
  }
}
