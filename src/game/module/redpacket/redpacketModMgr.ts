import type { Long } from '#engine/net/long';
import { MUIPanel } from '#engine/ui/base/panel';
import { TimerUtil } from '#engine/utils/timerUtil';
import { CueKind } from '#game/main/cueLine';
import { Mgr } from '#game/main/mgr';
import { packetLasts } from './packetTerms';
import {
  type RedPacketBriefInfo,
  ReqGetRedPacketMessage,
  ReqOpenRedPacketPanelMessage,
  ReqOpenRedPacketRecordPanelMessage,
  type ResRedPacketBriefMessage,
  type ResRedPacketMyLogMessage,
  type ResRedPacketPanelMessage,
} from './redpacketMessages';

/** In ms: a glance at what has been opened by itself. */
const glance = 10_000;

export class RedpacketModMgr {
  /** Those that he hasn't seen yet. */
  private _sealed: { packet: RedPacketBriefInfo; until: number }[] = [];
  /** Whoever was cut off for a moment is told again. */
  private readonly _known = new Set<string>();
  /** Its seal has broken by itself: perhaps nobody is there to close the list. */
  private _unheeded = '';

  Reset(): void {
    this._sealed = [];
    this._known.clear();
    this._unheeded = '';
  }

  RecvResRedPacketBriefMessage({ redPacketBriefInfo }: ResRedPacketBriefMessage): void {
    const id = redPacketBriefInfo.uniqueId.toString();
    if (this._known.has(id)) return;
    this._known.add(id);
    this._sealed.push({ packet: redPacketBriefInfo, until: TimerUtil.GetTimer() + packetLasts });
    this._Announce();
  }

  private _Announce(): void {
    if (this._sealed.length) Mgr.tips.cues.Offer(CueKind.PACKET, () => this._ShowNext());
  }

  /** A night may have passed until he had time for it. */
  private _ShowNext(): MUIPanel | null {
    this._sealed = this._sealed.filter(({ until }) => until > TimerUtil.GetTimer());
    const next = this._sealed.shift();
    if (!next) return null;
    const window = Mgr.uiMgr.ShowPanelByType('RedPacketPanelExt');
    window.SetData(next.packet);
    this._Announce();
    return window;
  }

  /** Who has turned to something else since he asked finds his share in the record. */
  RecvResRedPacketPanelMessage({ redPacketInfo }: ResRedPacketPanelMessage): void {
    if (!Mgr.msgMgr.requests.mayOpenWindow) return;
    const list = Mgr.uiMgr.ShowPanelByType('RedPacketInfoExt');
    list.SetData(redPacketInfo);
    if (redPacketInfo.uniqueId.toString() !== this._unheeded) return;
    this._unheeded = '';
    const Close = () => {
      if (!list.isRead) Mgr.uiMgr.HidePanel(list);
    };
    const closing = TimerUtil.SetTimeout(list, Close, glance);
    // Whoever opens it again himself reads as long as he likes.
    MUIPanel.CallOnClose(list, () => TimerUtil.ClearTimeout(closing));
  }

  OpenUnheeded(uniqueId: Long): void {
    this._unheeded = uniqueId.toString();
    this.SendReqGetRedPacketMessage(uniqueId);
  }

  RecvResRedPacketMyLogMessage({ records }: ResRedPacketMyLogMessage): void {
    Mgr.uiMgr.GetPanelByType('RedPacketMainExt')?.SetData(records);
  }

  SendReqOpenRedPacketPanelMessage(uniqueId: Long): void {
    Mgr.msgMgr.Send(new ReqOpenRedPacketPanelMessage({ uniqueId }));
  }

  /** If the line swallows it, the packet is offered again when he is back. */
  SendReqGetRedPacketMessage(uniqueId: Long): void {
    this._known.delete(uniqueId.toString());
    Mgr.msgMgr.Send(new ReqGetRedPacketMessage({ uniqueId }));
  }

  SendReqOpenRedPacketRecordPanelMessage(): void {
    Mgr.msgMgr.Send(new ReqOpenRedPacketRecordPanelMessage());
  }
}
