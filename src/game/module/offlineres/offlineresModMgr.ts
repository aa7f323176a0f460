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

const closed = 0;

/** What was missed while one was away: runs that can be made up for, and what the time itself has earned. */
export class OfflineresModMgr {
  /** By what was missed. */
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
    for (const info of zoneBackInfo) if (info.state !== closed) this.activeDataHash.Put(info.type, info);
    this._Changed();
  }

  RecvResGetOfflineSucMessage({ type }: ResGetOfflineSucMessage): void {
    const info = this.activeDataHash.Get(type);
    if (!info) return;
    info.count = info.exp = 0;
    this._Changed();
  }

  private _Changed(): void {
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
