import type { Long } from '#engine/net/long';
import { MUIPanel } from '#engine/ui/base/panel';
import { TimerUtil } from '#engine/utils/timerUtil';
import { CueKind } from '#game/main/cueLine';
import { Mgr } from '#game/main/mgr';
import { packetLifetimeMs } from './redPacketLifetime';
import {
  type RedPacketBriefInfo,
  ReqGetRedPacketMessage,
  ReqOpenRedPacketPanelMessage,
  ReqOpenRedPacketRecordPanelMessage,
  type ResRedPacketBriefMessage,
  type ResRedPacketMyLogMessage,
  type ResRedPacketPanelMessage,
} from './redpacketMessages';

/** How long the shares of an automatically opened packet stay on screen. */
const autoCloseMs = 10_000;

/** Red packets (红包) that the player can open. */
export class RedpacketModMgr {
  /** Packets that haven't been shown to the player yet. */
  private _unopenedPackets: { packet: RedPacketBriefInfo; expiresMs: number }[] = [];
  /** The packet that was shown last. */
  private _shownPacket: { packet: RedPacketBriefInfo; expiresMs: number } | null = null;
  /** Ids of the packets that have arrived: the server sends them again after a reconnect. */
  private readonly _receivedIds = new Set<string>();
  /** Id of the packet that has opened automatically. The player may be away, so its list closes automatically, too. */
  private _autoOpenedId = '';

  Reset(): void {
    this._unopenedPackets = [];
    this._shownPacket = null;
    this._receivedIds.clear();
    this._autoOpenedId = '';
  }

  RecvResRedPacketBriefMessage({ redPacketBriefInfo }: ResRedPacketBriefMessage): void {
    const id = redPacketBriefInfo.uniqueId.toString();
    if (this._receivedIds.has(id)) return;
    this._receivedIds.add(id);
    this._unopenedPackets.push({ packet: redPacketBriefInfo, expiresMs: TimerUtil.GetTimer() + packetLifetimeMs });
    this._OfferCue();
  }

  private _OfferCue(): void {
    if (this._unopenedPackets.length) Mgr.tips.cues.OfferCue(CueKind.PACKET, () => this._ShowNextPacket());
  }

  /** Opens the next packet that hasn't expired: the cue may have waited for hours. Null if there is none. */
  private _ShowNextPacket(): MUIPanel | null {
    this._unopenedPackets = this._unopenedPackets.filter(({ expiresMs }) => expiresMs > TimerUtil.GetTimer());
    const next = this._unopenedPackets.shift();
    if (!next) return null;
    this._shownPacket = next;
    const window = Mgr.uiMgr.ShowPanelByType('RedPacketPanelExt');
    window.SetData(next.packet);
    this._OfferCue();
    return window;
  }

  /** Called when something else than the player has closed the packet, such as the way into a dungeon. */
  OfferAgain(): void {
    if (this._shownPacket) this._unopenedPackets.unshift(this._shownPacket);
    this._OfferCue();
  }

  /**
   * Shows the shares of the opened packet. If the player has opened something else meanwhile, they are only listed in
   * `RedPacketMainExt`.
   */
  RecvResRedPacketPanelMessage({ redPacketInfo }: ResRedPacketPanelMessage): void {
    if (!Mgr.msgMgr.requests.mayOpenWindow) return;
    const list = Mgr.uiMgr.ShowPanelByType('RedPacketInfoExt');
    list.SetData(redPacketInfo);
    if (redPacketInfo.uniqueId.toString() !== this._autoOpenedId) return;
    this._autoOpenedId = '';
    const CloseUnlessRead = () => {
      if (!list.isScrolledDown) Mgr.uiMgr.HidePanel(list);
    };
    const closeTimer = TimerUtil.SetTimeout(list, CloseUnlessRead, autoCloseMs);
    // A window that the player opens again stays open.
    MUIPanel.CallOnClose(list, () => TimerUtil.ClearTimeout(closeTimer));
  }

  OpenAutomatically(uniqueId: Long): void {
    this._autoOpenedId = uniqueId.toString();
    this.SendReqGetRedPacketMessage(uniqueId);
  }

  RecvResRedPacketMyLogMessage({ records }: ResRedPacketMyLogMessage): void {
    Mgr.uiMgr.GetPanelByType('RedPacketMainExt')?.SetData(records);
  }

  SendReqOpenRedPacketPanelMessage(uniqueId: Long): void {
    Mgr.msgMgr.Send(new ReqOpenRedPacketPanelMessage({ uniqueId }));
  }

  /** Requests a share. The packet is offered again after a reconnect, in case the request gets lost. */
  SendReqGetRedPacketMessage(uniqueId: Long): void {
    this._receivedIds.delete(uniqueId.toString());
    Mgr.msgMgr.Send(new ReqGetRedPacketMessage({ uniqueId }));
  }

  SendReqOpenRedPacketRecordPanelMessage(): void {
    Mgr.msgMgr.Send(new ReqOpenRedPacketRecordPanelMessage());
  }
}
