import { Q_vip } from '#game/data/bean/vip';
import { Mgr } from '#game/main/mgr';
import { Mark } from '#game/utils/mark';
import {
  ReqGetVipLevelRewardMessage,
  ReqGetWeeklyAwardMessage,
  ReqVipDataInfoMessage,
  type ResVipDataInfoMessage,
  VipDataInfo,
} from './vipMessages';

/** How far somebody is a guest of honour, and what that has brought him. */
export class VipModMgr {
  info = new VipDataInfo();
  /** Levels that he has reached, and whose present is still there. */
  readonly rewardWarn = new Mark(() => Q_vip.GetList().filter(({ q_level }) => this.IsWaiting(q_level)).length);
  /** All that waits behind the one button that leads to guests, investments and cards. */
  readonly mark = new Mark(
    () => this.rewardWarn.count + Mgr.bank.levelWarn.count + Mgr.bank.monthWarn.count + Mgr.special.mark.count,
  );

  Reset(): void {
    this.info = new VipDataInfo();
  }

  IsWaiting = (level: number): boolean => level <= this.info.vipLevel && !this.info.levelReward.includes(level);

  RecvResVipDataInfoMessage({ vipInfo }: ResVipDataInfoMessage): void {
    this.info = vipInfo;
    Mgr.player.mainPlayer.VIP = vipInfo.vipLevel;
    this.rewardWarn.Changed();
    Mgr.disguise.mark.Changed();
    Mgr.uiMgr.RefreshWindows();
  }

  SendReqVipDataInfoMessage(): void {
    Mgr.msgMgr.Send(new ReqVipDataInfoMessage());
  }

  SendReqGetWeeklyAwardMessage(): void {
    Mgr.msgMgr.Send(new ReqGetWeeklyAwardMessage());
  }

  SendReqGetVipAwardMessage(vipLevel: number): void {
    Mgr.msgMgr.Send(new ReqGetVipLevelRewardMessage({ vipLevel }));
  }
}
