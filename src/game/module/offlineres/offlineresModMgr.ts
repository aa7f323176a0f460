import { HashMap } from '#engine/common/hashMap';
import { Q_resources_recovery } from '#game/data/bean/timedActivities';
import { Mgr } from '#game/main/mgr';
import { Mark } from '#game/utils/mark';
import { BtnGroupUtil } from '#game/ways/btnGroupUtil';
import {
  type OfflineResAwardInfo,
  type OfflineResZoneBackInfo,
  ReqGetOfflineAwardMessage,
  ReqGetOfflineResZoneBackMessage,
  ReqOpenOfflineAwardPanelMessage,
  ReqOpenOfflineResPanelMessage,
  type ResGetOfflineSucMessage,
  type ResOfflineAwardPanelMessage,
  type ResOfflineResPanelMessage,
} from './offlineresMessages';

/** `OfflineResZoneBackInfo.state`. */
const states = { unavailable: 0, claimable: 1 };

/** True if the player has missed rewards of this kind, or has claimed them already. */
const WasMissed = ({ type, state, count }: OfflineResZoneBackInfo): boolean =>
  !!Q_resources_recovery.Get(type) && state !== states.unavailable && (state !== states.claimable || count > 0);

/** Missed rewards (资源找回), and the experience for the time offline. */
export class OfflineresModMgr {
  /** By `OfflineResZoneBackInfo.type`. */
  readonly activeDataHash = new HashMap<OfflineResZoneBackInfo>();
  /** True once the server has sent the missed rewards. */
  areMissedRewardsKnown = false;
  offlineAward: OfflineResAwardInfo | null = null;
  readonly offlineExpMark = new Mark(() => this.IsOfflineWarn());
  /** On if the player can claim missed rewards. Before their page is open, the server may list them already. */
  readonly missedRewardsMark = new Mark(
    () =>
      BtnGroupUtil.IsFunctionOpen(BtnGroupUtil.M_RAZEZ, BtnGroupUtil.RAZEZ_RESBACK) &&
      this.activeDataHash.Values().some(({ count }) => count > 0),
  );

  OnGameEntered(): void {
    this.SendReqOpenOfflineAwardPanelMessage();
    this.SendReqOpenOfflineResPanelMessage();
  }

  Reset(): void {
    this.activeDataHash.Clear();
  }

  IsOfflineWarn = (): boolean => (this.offlineAward?.exp ?? 0) > 0;

  RecvResOfflineAwardPanelMessage({ offlineAward }: ResOfflineAwardPanelMessage): void {
    this.offlineAward = offlineAward;
    this.offlineExpMark.Changed();
    Mgr.uiMgr.GetPanelByType('FulidatingPanelExt')?.UpdateSoon();
  }

  RecvResOfflineResPanelMessage({ zoneBackInfo }: ResOfflineResPanelMessage): void {
    this.areMissedRewardsKnown = true;
    this.activeDataHash.Clear();
    for (const info of zoneBackInfo.filter(WasMissed)) this.activeDataHash.Put(info.type, info);
    this._UpdateMissedRewards();
  }

  RecvResGetOfflineSucMessage({ type }: ResGetOfflineSucMessage): void {
    const info = this.activeDataHash.Get(type);
    if (!info) return;
    info.count = info.exp = 0;
    this._UpdateMissedRewards();
  }

  private _UpdateMissedRewards(): void {
    this.missedRewardsMark.Changed();
    Mgr.gossip.razezPanel?.findPanel?.UpdateSoon();
  }

  SendReqGetOfflineAwardMessage(multiple: number): void {
    Mgr.msgMgr.Send(new ReqGetOfflineAwardMessage({ multiple }));
  }

  SendReqGetOfflineResZoneBackMessage(type: number, costType: number): void {
    Mgr.msgMgr.Send(new ReqGetOfflineResZoneBackMessage({ type, costType }));
  }

  SendReqOpenOfflineResPanelMessage(): void {
    Mgr.msgMgr.Send(new ReqOpenOfflineResPanelMessage());
  }

  SendReqOpenOfflineAwardPanelMessage(): void {
    Mgr.msgMgr.Send(new ReqOpenOfflineAwardPanelMessage());
  }
}
