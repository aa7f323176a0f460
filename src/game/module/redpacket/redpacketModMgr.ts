import type { Long } from '#engine/net/long';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import {
  type RedPacketBriefInfo,
  ReqGetRedPacketMessage,
  ReqOpenRedPacketPanelMessage,
  ReqOpenRedPacketRecordPanelMessage,
  type ResRedPacketBriefMessage,
  type ResRedPacketMyLogMessage,
  type ResRedPacketPanelMessage,
} from './redpacketMessages';

/** A red packet (红包) that the player has neither opened nor refused. */
export interface RedPacketOffer {
  readonly packet: RedPacketBriefInfo;
  /** Until the packet opens by itself. */
  secondsLeft: number;
}

const autoOpenSeconds = 15;

const CueKeyOf = ({ packet }: RedPacketOffer): string => `red packet ${packet.uniqueId}`;

/** Red packets that the player can open. Each opens by itself in time, also if its notice can't be shown. */
export class RedpacketModMgr {
  private readonly _offers = new Set<RedPacketOffer>();

  Reset(): void {
    this._offers.clear();
  }

  /** A notice from outside would cover the beginning of a run. */
  OnMapEntered(): void {
    if (Mgr.zone.IsInZoneMap()) Mgr.tips.cues.Withdraw('red packet');
  }

  RecvResRedPacketBriefMessage({ redPacketBriefInfo: packet }: ResRedPacketBriefMessage): void {
    // The server may repeat it after a lost connection.
    if ([...this._offers].some((offer) => offer.packet.uniqueId.Equal(packet.uniqueId))) return;
    const offer: RedPacketOffer = { packet, secondsLeft: autoOpenSeconds };
    this._offers.add(offer);
    TimerUtil.TimeUpdate(() => this._CountDown(offer), this, 1);
    Mgr.tips.cues.Add('middle', CueKeyOf(offer), () => {
      const notice = Mgr.uiMgr.ShowPanelByType('RedPacketPanelExt');
      notice.SetData(offer);
      return notice;
    });
  }

  /** Returns true if the countdown is over. */
  private _CountDown(offer: RedPacketOffer): boolean {
    if (!this._offers.has(offer)) return true;
    // Without a connection the share would be lost.
    if (Mgr.msgMgr.state !== 'playing') return false;
    offer.secondsLeft--;
    Mgr.uiMgr.GetPanelByType('RedPacketPanelExt')?.UpdateSoon();
    if (offer.secondsLeft < 1) this.Open(offer);
    return false;
  }

  /** Takes a share. Unless the packet's notice is on screen, the answer opens no window. */
  Open(offer: RedPacketOffer): void {
    const notice = Mgr.uiMgr.GetPanelByType('RedPacketPanelExt');
    const isRefreshOnly = !notice?.visible || notice.offer !== offer;
    this.Dismiss(offer);
    this.SendReqGetRedPacketMessage(offer.packet.uniqueId, isRefreshOnly);
  }

  /** Forgets the packet, and closes its notice. */
  Dismiss(offer: RedPacketOffer): void {
    this._offers.delete(offer);
    Mgr.tips.cues.Withdraw(CueKeyOf(offer));
  }

  /**
   * Shows the shares of the opened packet. If the player has opened something else meanwhile, they are only listed in
   * `RedPacketMainExt`.
   */
  RecvResRedPacketPanelMessage({ redPacketInfo }: ResRedPacketPanelMessage): void {
    if (Mgr.msgMgr.requests.mayOpenWindow) Mgr.uiMgr.ShowPanelByType('RedPacketInfoExt').SetData(redPacketInfo);
  }

  RecvResRedPacketMyLogMessage({ records }: ResRedPacketMyLogMessage): void {
    Mgr.uiMgr.GetPanelByType('RedPacketMainExt')?.SetData(records);
  }

  SendReqOpenRedPacketPanelMessage(uniqueId: Long): void {
    Mgr.msgMgr.Send(new ReqOpenRedPacketPanelMessage({ uniqueId }));
  }

  SendReqGetRedPacketMessage(uniqueId: Long, isRefreshOnly = false): void {
    Mgr.msgMgr.Send(new ReqGetRedPacketMessage({ uniqueId }), isRefreshOnly);
  }

  SendReqOpenRedPacketRecordPanelMessage(): void {
    Mgr.msgMgr.Send(new ReqOpenRedPacketRecordPanelMessage());
  }
}
