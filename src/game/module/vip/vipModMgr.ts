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

/** The player's VIP level (贵宾) and its rewards. */
export class VipModMgr {
  info = new VipDataInfo();
  /** Number of reached VIP levels with an unclaimed reward. */
  readonly rewardMark = new Mark(() => Q_vip.GetList().filter(({ q_level }) => this.IsRewardClaimable(q_level)).length);
  /** Number of red dots in the recharge window, for the button that opens it. */
  readonly mark = new Mark(
    () => this.rewardMark.count + Mgr.bank.levelWarn.count + Mgr.bank.monthMark.count + Mgr.special.mark.count,
  );

  Reset(): void {
    this.info = new VipDataInfo();
  }

  IsRewardClaimable = (level: number): boolean => level <= this.info.vipLevel && !this.info.levelReward.includes(level);

  RecvResVipDataInfoMessage({ vipInfo }: ResVipDataInfoMessage): void {
    this.info = vipInfo;
    Mgr.player.mainPlayer.VIP = vipInfo.vipLevel;
    this.rewardMark.Changed();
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
