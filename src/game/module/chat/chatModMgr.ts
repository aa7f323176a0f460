import type { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import { TipsEnum } from '#game/module/tips/tipsEnum';
import type { Point } from '#platform/point';
import { EnumChatChannelType as channels, longestText } from './chatChannel';
import { ExtraReqInfo, ReqChatMessage, type ResChatMessage } from './chatMessages';
import type { ChatPanelExt } from './chatPanelExt';

export interface ChatLine {
  /** Nobody's, if the game itself speaks. */
  playerId: Long | null;
  name: string;
  type: number;
  job: number;
  /** As labels read it. */
  j_content: string;
}

const mostLines = 80;

/** What others have written is never markup. */
const Plain = (text: string | null) => (text ?? '').replace(/<[^>]*>/g, '').replaceAll('<', '＜');

export class ChatModMgr {
  readonly MAXCHATTEXTLENGTH = longestText;
  curChatChannel: number = channels.MANY;
  /** The oldest first. */
  historyList: ChatLine[] = [];
  isChatPanelOpen = false;
  /** Set while notices about roles are wanted. */
  isShowRole = false;
  /** The bottom bar's strip of words, while that bar is there. */
  chatArea: { containsWorldPoint(x: number, y: number): boolean } | null = null;

  Reset(): void {
    this.historyList = [];
    this.curChatChannel = channels.MANY;
    this.isChatPanelOpen = false;
  }

  private get _panel() {
    return Mgr.uiMgr.GetPanelByType<ChatPanelExt>('ChatPanelExt');
  }

  IsInChatArea({ x, y }: Point): boolean {
    return this.chatArea?.containsWorldPoint(x, y) ?? false;
  }

  ShowHideChatPanel(isOpen: boolean): void {
    if (this.isChatPanelOpen === isOpen) return;
    this.isChatPanelOpen = isOpen;
    this._panel?.ShowHidePanel(isOpen);
    Mgr.player.shortPanel?.UpdateBottomChatMessage();
  }

  SendChantMsg(channel: number, text: string): void {
    const chatText = text.replace(/[\r\n]/g, '').slice(0, this.MAXCHATTEXTLENGTH);
    if (Mgr.gm.Heed(chatText)) return;
    const type = channel === channels.MANY ? channels.WORLD : channel;
    Mgr.msgMgr.Send(new ReqChatMessage({ type, chatText, extraReqInfo: new ExtraReqInfo() }));
  }

  RecvResChatMessage({ playerId, name, type, chatText, extraResInfo }: ResChatMessage): void {
    const { job } = extraResInfo;
    this.OnRecvChatMessage({ playerId, name: Plain(name), type, job, j_content: Plain(chatText) });
  }

  /** A line of the game's own, with its markup. */
  OnRecvClientMesage(type: number, text: string): void {
    this.OnRecvChatMessage({ playerId: null, name: '', type, job: 0, j_content: text });
  }

  OnRecvChatMessage(line: ChatLine): void {
    if (line.type === channels.PRIVATE || !Mgr.plugset.IsReceiveCurrentChannelChatInfo(line.type)) return;
    this.historyList.push(line);
    if (this.historyList.length > mostLines) this.historyList.shift();
    if (this.isChatPanelOpen) this._panel?.UpdateChatListInfo(line);
    Mgr.player.shortPanel?.UpdateBottomChatMessage();
    if (line.type === channels.SOUND) Mgr.tips.ShowNotice(`${line.name}：${line.j_content}`, TipsEnum.TYPE_MARQUEE);
  }
}
