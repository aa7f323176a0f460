import type { TouchPhaseType } from '#engine/ui/base/widget';
import { Mgr } from '#game/main/mgr';
import { TipsEnum } from '#game/module/tips/tipsEnum';
import type { Point } from '#platform/point';
import { EnumChatChannelType as channels, maxTextLength } from './chatChannel';
import { type ChatLine, CreateGameLine, ReadLine } from './chatLine';
import { ExtraReqInfo, ReqChatMessage, type ResChatMessage } from './chatMessages';
import { PlainText } from './faces';
import { PrivateTalkList } from './privateTalks';
import { Velmar } from './velmar';

const maxLines = 80;

export class ChatModMgr extends PrivateTalkList {
  readonly MAXCHATTEXTLENGTH = maxTextLength;
  curChatChannel: number = channels.MANY;
  /** The lines of all open channels, the oldest first. */
  historyList: ChatLine[] = [];
  isChatPanelOpen = false;
  /** True while notices about the player's role are shown as system lines. */
  isShowRole = false;
  /** The phone's software has given up a recording, and its upload must not be sent. */
  isCancelSend = false;

  Reset(): void {
    this.ForgetTalks();
    this.historyList = [];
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
    Mgr.player.shortPanel?.CheckShowChatBg();
  }

  /** Opens the chat window on the channel. */
  OpenChannel(channel: number): void {
    this.curChatChannel = channel;
    this.ShowHideChatPanel(true);
  }

  /** Handles the touch of a button that records speech for the channel while it is held. */
  RecordSpeech(channel: number, phase: TouchPhaseType): void {
    this.curChatChannel = channel;
    Velmar.HandleYuyin(phase);
  }

  /** Sends a line to an open channel, or a command. */
  SendChantMsg(channel: number, text: string, extraReqInfo?: ExtraReqInfo): void {
    const chatText = text.replace(/[\r\n]/g, '').slice(0, this.MAXCHATTEXTLENGTH);
    if (!Mgr.gm.TryCommand(chatText)) this.ReqChatRequestMessage(channel, chatText, extraReqInfo);
  }

  ReqChatRequestMessage(channel: number, chatText: string, extraReqInfo = new ExtraReqInfo()): void {
    const type = channel === channels.MANY ? channels.WORLD : channel;
    Mgr.msgMgr.Send(new ReqChatMessage({ type, chatText, extraReqInfo }));
  }

  RecvResChatMessage(message: ResChatMessage): void {
    if (!Mgr.friend.JugementIsBlacklistPlayer(message.playerId, message.name))
      this.OnRecvChatMessage(ReadLine(message));
  }

  /** Shows a line that the game itself writes. It may contain markup. */
  OnRecvClientMesage(type: number, text: string): void {
    this.OnRecvChatMessage(CreateGameLine(type, text));
  }

  OnRecvChatMessage(line: ChatLine): void {
    const { plugset, player } = Mgr;
    const isOwn = line.playerId?.Equal(player.mainPlayer.sid) ?? false;
    const isPrivate = line.type === channels.PRIVATE;
    const isWanted = isPrivate
      ? !plugset.GetSysSetInfo().banPrivateChat
      : plugset.IsReceiveCurrentChannelChatInfo(line.type);
    // The player's own lines are always shown.
    if (!isWanted && !isOwn) return;
    if (line.voice) line.isHeard = plugset.IsVoiceAutoPlayed(line.type);
    if (isPrivate) this.AddPrivateLine(line);
    else this._AddOpenLine(line, isOwn);
  }

  private _AddOpenLine(line: ChatLine, isOwn: boolean): void {
    this.historyList.push(line);
    if (this.historyList.length > maxLines) this.historyList.shift();
    this._panel?.UpdateChatListInfo();
    Mgr.player.shortPanel?.UpdateBottomChatMessage();
    if (line.type !== channels.SOUND) return;
    const text = `${line.name && `${line.name}：`}${PlainText(line.j_content)}`;
    Mgr.tips.ShowNotice(text, isOwn ? TipsEnum.TYPE_OWN_SHOUT : TipsEnum.TYPE_SHOUT);
  }
}
