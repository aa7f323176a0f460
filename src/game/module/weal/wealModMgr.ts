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

const rewardDayCount = 7;

/** Welfare (福利): the seven-day rewards, the level rewards, and the feedback form. */
export class WealModMgr {
  landDay = 0;
  /** Days whose rewards have been claimed. */
  claimedDays: readonly number[] = [];
  /** Null until the server has sent them. */
  claimedLevelGiftIds: readonly number[] | null = null;
  /** 0 while the player can send feedback. */
  canFeedBack = 0;
  firstRechargheInfo: ResFirstRechargeInfoToClientMessage | null = null;
  /** Red dot of the button for the seven-day rewards. */
  readonly mark = new Mark(() => Math.min(rewardDayCount, this.landDay) > this.claimedDays.length);
  /** True once the server has sent which rewards are claimed. */
  private _areClaimsKnown = false;
  /** On while some of the seven rewards aren't claimed: the button is visible then. */
  readonly daysLeftMark = new Mark(() => this._areClaimsKnown && this.claimedDays.length < rewardDayCount);
  readonly levelWarn = new Mark(() => {
    const { level } = Mgr.player.mainPlayer.attributeData;
    const { claimedLevelGiftIds: ids } = this;
    return !!ids && Q_upgrade.GetList().some(({ q_id, q_level }) => q_level <= level && !ids.includes(q_id));
  });

  OnGameEntered(): void {
    this.SendReqGetLandInfoToGameMessage();
    this.SendReqUpGradeInfoToGameMessage();
  }

  Reset(): void {
    this.claimedDays = [];
  }

  RecvResUpGradeInfoToGameMessage({ giftId }: ResUpGradeInfoToGameMessage): void {
    this._SetClaimedLevels(giftId);
  }

  RecvResUpGradeRewardToClinetMessage({ giftId }: ResUpGradeRewardToClinetMessage): void {
    this._SetClaimedLevels([...(this.claimedLevelGiftIds ?? []), giftId]);
  }

  private _SetClaimedLevels(giftIds: readonly number[]): void {
    this.claimedLevelGiftIds = giftIds;
    this.levelWarn.Changed();
    Mgr.uiMgr.GetPanelByType('FulidatingPanelExt')?.UpdateSoon();
  }

  RecvResGetLandInfoToGameMessage({ landDay, giftId }: ResGetLandInfoToGameMessage): void {
    this.landDay = landDay;
    this._areClaimsKnown = true;
    this._SetClaimedDays(giftId);
  }

  RecvResGetLandRewardToClinetMessage({ giftId }: ResGetLandRewardToClinetMessage): void {
    this._SetClaimedDays([...new Set([...this.claimedDays, giftId])]);
  }

  private _SetClaimedDays(days: readonly number[]): void {
    this.claimedDays = days;
    this.mark.Changed();
    this.daysLeftMark.Changed();
    Mgr.uiMgr.GetPanelByType('QiridengluPanelExt')?.UpdateSoon();
  }

  RecvResFeedBackToClinetMessage({ submit }: ResFeedBackToClinetMessage): void {
    // Also sent after a reconnection, while the player may be writing.
    if (submit === this.canFeedBack) return;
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
