import { EscapeMarkup } from '#engine/common/markup';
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

/** A red packet (红包) that the player has neither opened nor closed. */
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

  RecvResRedPacketBriefMessage({ redPacketBriefInfo: packet }: ResRedPacketBriefMessage): void {
    // The server may offer the packet again after a lost connection.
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

  /** Returns true once the packet is opened or closed. */
  private _CountDown(offer: RedPacketOffer): boolean {
    if (!this._offers.has(offer)) return true;
    // Without a connection the share would be lost.
    if (Mgr.msgMgr.state !== 'playing') return false;
    offer.secondsLeft = Math.max(0, offer.secondsLeft - 1);
    Mgr.uiMgr.GetPanelByType('RedPacketPanelExt')?.UpdateSoon();
    // Many requests at once would be dropped.
    if (!offer.secondsLeft && !TimerUtil.BlockTime('red packet', 500)) this.Open(offer);
    return !this._offers.has(offer);
  }

  /** Takes a share. Unless the packet's notice is on screen, the answer opens no window. */
  Open(offer: RedPacketOffer): void {
    if (Mgr.msgMgr.state !== 'playing') return;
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

  /** Shows the shares of the opened packet. If that would cover the next packet, a line names the player's own. */
  RecvResRedPacketPanelMessage({ redPacketInfo }: ResRedPacketPanelMessage): void {
    const { senderName, myNum } = redPacketInfo;
    const mayOpen = Mgr.msgMgr.requests.mayOpenWindow && !Mgr.uiMgr.IsPanelShowByName('RedPacketPanelExt');
    if (mayOpen) Mgr.uiMgr.ShowPanelByType('RedPacketInfoExt').SetData(redPacketInfo);
    else if (myNum) Mgr.tips.ShowNotice(`${EscapeMarkup(senderName)}的红包：抢到${myNum}元宝`);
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
