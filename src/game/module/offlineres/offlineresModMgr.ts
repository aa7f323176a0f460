import { HashMap } from '#engine/common/hashMap';
import { Mgr } from '#game/main/mgr';
import { Mark } from '#game/utils/mark';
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

/** `OfflineResZoneBackInfo.state` of rewards that aren't available. */
const closedState = 0;

/** Missed rewards (资源找回), and the experience for the time offline. */
export class OfflineresModMgr {
  /** By `OfflineResZoneBackInfo.type`. */
  readonly activeDataHash = new HashMap<OfflineResZoneBackInfo>();
  award: OfflineResAwardInfo | null = null;
  readonly offlineWarn = new Mark(() => this.IsOfflineWarn());
  readonly findWarn = new Mark(() => this.activeDataHash.Values().some(({ count }) => count > 0));

  Entered(): void {
    this.SendReqOpenOfflineAwardPanelMessage();
    this.SendReqOpenOfflineResPanelMessage();
  }

  Reset(): void {
    this.activeDataHash.Clear();
    this.award = null;
  }

  IsOfflineWarn = (): boolean => (this.award?.exp ?? 0) > 0;

  RecvResOfflineAwardPanelMessage({ offlineAward }: ResOfflineAwardPanelMessage): void {
    this.award = offlineAward;
    this.offlineWarn.Changed();
    Mgr.uiMgr.GetPanelByType('FulidatingPanelExt')?.UpdateSoon();
  }

  RecvResOfflineResPanelMessage({ zoneBackInfo }: ResOfflineResPanelMessage): void {
    this.activeDataHash.Clear();
    for (const info of zoneBackInfo) if (info.state !== closedState) this.activeDataHash.Put(info.type, info);
    this._UpdateFindPage();
  }

  RecvResGetOfflineSucMessage({ type }: ResGetOfflineSucMessage): void {
    const info = this.activeDataHash.Get(type);
    if (!info) return;
    info.count = info.exp = 0;
    this._UpdateFindPage();
  }

  private _UpdateFindPage(): void {
    this.findWarn.Changed();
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
