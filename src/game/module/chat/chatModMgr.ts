import type { TouchPhaseType } from '#engine/ui/base/widget';
import { Mgr } from '#game/main/mgr';
import { TipsEnum } from '#game/module/tips/tipsEnum';
import type { Point } from '#platform/point';
import { EnumChatChannelType as channels, longestText } from './chatChannel';
import { type ChatLine, OwnLine, ReadLine } from './chatLine';
import { ExtraReqInfo, ReqChatMessage, type ResChatMessage } from './chatMessages';
import { WordsIn } from './faces';
import { PrivateTalks } from './privateTalks';
import { type Say, Velmar } from './velmar';
import { Voices } from './voices';

const mostLines = 80;

export class ChatModMgr extends PrivateTalks {
  readonly MAXCHATTEXTLENGTH = longestText;
  curChatChannel: number = channels.MANY;
  /** The oldest first. */
  historyList: ChatLine[] = [];
  isChatPanelOpen = false;
  /** Set while notices about roles are wanted. */
  isShowRole = false;

  /** Who waits until his own words have been heard, by channel and words. */
  private readonly _speakers = new Map<string, (isHeard: boolean) => void>();

  Reset(): void {
    this.ForgetTalks();
    this._speakers.clear();
    Voices.Reset();
    this.historyList = [];
    this.curChatChannel = channels.MANY;
    this.isChatPanelOpen = false;
  }

  private get _panel() {
    return Mgr.uiMgr.GetPanelByType('ChatPanelExt');
  }

  /** Returns true if the point is on the bottom bar's strip of chat lines. */
  IsInChatArea(point: Point): boolean {
    return Mgr.player.shortPanel?.IsOnChatStrip(point) ?? false;
  }

  ShowHideChatPanel(isOpen: boolean): void {
    if (this.isChatPanelOpen === isOpen) return;
    this.isChatPanelOpen = isOpen;
    this._panel?.ShowHidePanel(isOpen);
    Mgr.player.shortPanel?.UpdateBottomChatMessage();
  }

  /** Opens the chat window on the channel. */
  OpenChannel(channel: number): void {
    this.curChatChannel = channel;
    this.ShowHideChatPanel(true);
  }

  /** Handles the touch of a button that records speech for the channel while it is held. */
  Record(channel: number, phase: TouchPhaseType, Say: Say): void {
    this.curChatChannel = channel;
    Velmar.HandleYuyin(phase, Say);
  }

  SendChantMsg(
    channel: number,
    text: string,
    extraReqInfo = new ExtraReqInfo(),
    Told = (_isHeard: boolean) => {},
  ): void {
    const chatText = text.replace(/[\r\n]/g, '').slice(0, this.MAXCHATTEXTLENGTH);
    if (Mgr.gm.Heed(chatText)) {
      Told(true);
      return;
    }
    const type = channel === channels.MANY ? channels.WORLD : channel;
    this._speakers.set(`${type} ${chatText}`, Told);
    Mgr.msgMgr.Send(new ReqChatMessage({ type, chatText, extraReqInfo }));
  }

  OnLineLost(): void {
    this.OnRefused();
  }

  /** It may have been what he has just said. */
  OnRefused(): void {
    for (const Told of this._speakers.values()) Told(false);
  }

  RecvResChatMessage(message: ResChatMessage): void {
    if (message.playerId.Equal(Mgr.player.mainPlayer.sid)) {
      const words = `${message.type} ${message.chatText}`;
      this._speakers.get(words)?.(true);
      this._speakers.delete(words);
    }
    if (Mgr.friend.JugementIsBlacklistPlayer(message.playerId, message.name)) return;
    const line = ReadLine(message);
    // Whoever was cut off for a moment is greeted again.
    const isKnown = ({ type, j_content }: ChatLine) => type === channels.NEWSYSTEM && j_content === line.j_content;
    if (line.type !== channels.NEWSYSTEM || !this.historyList.some(isKnown)) this.OnRecvChatMessage(line);
  }

  /** A line of the game's own, with its markup. */
  OnRecvClientMesage(type: number, text: string): void {
    this.OnRecvChatMessage(OwnLine(type, text));
  }

  OnRecvChatMessage(line: ChatLine): void {
    const { plugset, player } = Mgr;
    const isOwn = line.playerId?.Equal(player.mainPlayer.sid) ?? false;
    const isPrivate = line.type === channels.PRIVATE;
    const isWanted = isPrivate
      ? !plugset.GetSysSetInfo().banPrivateChat
      : plugset.IsReceiveCurrentChannelChatInfo(line.type);
    // Whoever speaks sees that he has been heard.
    if (!isWanted && !isOwn) return;
    if (line.voice?.url && !isOwn && plugset.IsVoicePlayed(line.type)) Voices.Await(line);
    if (isPrivate) this.HearPrivate(line);
    else this._HearOpen(line);
  }

  private _HearOpen(line: ChatLine): void {
    this.historyList.push(line);
    if (this.historyList.length > mostLines) this.historyList.shift();
    this._panel?.UpdateChatListInfo();
    Mgr.player.shortPanel?.UpdateBottomChatMessage();
    if (line.type === channels.SOUND)
      Mgr.tips.ShowNotice(`${line.name}：${WordsIn(line.j_content)}`, TipsEnum.TYPE_MARQUEE);
  }
}
