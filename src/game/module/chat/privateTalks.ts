import { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import { Mark } from '#game/utils/mark';
import { assign } from '#platform/assign';
import { EnumChatChannelType as channels } from './chatChannel';
import { type ChatLine, CreateGameLine, remarkType } from './chatLine';
import {
  type ChatRecordInfo,
  ExtraResInfo,
  ReqChatRecordMessage,
  type ResChatRecordMessage,
  type ResOfflineChatCountMessage,
} from './chatMessages';
import { AddFaceMarkup } from './faces';

/** The private chat with another player. */
export interface PrivateTalk {
  /** The oldest first. */
  lines: ChatLine[];
  unreadCount: number;
  /** The older lines have been requested from the server. */
  isRequested: boolean;
}

const maxLines = 2000;
const ServerSeconds = () => Math.floor(Mgr.login.GetServerTime() / 1000);

/**
 * A line's time here and on the server may differ by this many seconds: a phone that sleeps handles it only when it
 * wakes.
 */
const maxDelaySeconds = 90;
const WithoutMarkup = ({ j_content }: ChatLine): string => j_content.replace(/<[^>]*>/g, '');
const IsSameLine = (one: ChatLine, other: ChatLine): boolean =>
  one.playerId!.Equal(other.playerId) &&
  Math.abs(one.time! - other.time!) <= maxDelaySeconds &&
  WithoutMarkup(one) === WithoutMarkup(other);

/** All private chats, by the partner's id. */
export class PrivateTalkList {
  private _talks = new Map<string, PrivateTalk>();
  /** The id of the partner whose chat is open. Its lines are never unread. */
  private _partnerId = '';
  readonly unreadMark = new Mark(() =>
    [...this._talks.values()].reduce((sum, { unreadCount }) => sum + unreadCount, 0),
  );

  /** Called after a reconnection, too: lines may have been missed. */
  OnGameEntered(): void {
    for (const talk of this._talks.values()) talk.isRequested = false;
    if (this._partnerId) this.SendReqChatRecordMessage(new Long(this._partnerId));
  }

  protected ForgetTalks(): void {
    this._talks = new Map();
    this._partnerId = '';
  }

  TalkWith(id: Long): PrivateTalk {
    const key = id.toString();
    let talk = this._talks.get(key);
    if (!talk) {
      talk = { lines: [], unreadCount: 0, isRequested: false };
      this._talks.set(key, talk);
    }
    return talk;
  }

  /** Called when the player opens a chat, or closes it (null). */
  SetOpenTalk(id: Long | null): void {
    const [previousId, partnerId] = [this._partnerId, id?.toString() ?? ''];
    this._partnerId = partnerId;
    if (id) this._MarkRead(id);
    // Also for the chat that closes: the server may have counted lines that came while it was open.
    if (partnerId !== previousId)
      for (const key of [previousId, partnerId]) if (key) this.SendReqChatRecordMessage(new Long(key));
  }

  /** Marks a chat as read without opening it. */
  DismissUnread(id: Long): void {
    if (this._MarkRead(id)) this.SendReqChatRecordMessage(id);
  }

  /** Marks the chats with players in none of the friend window's lists as read: they can't be opened there. */
  DismissUnlisted(): void {
    for (const key of this._talks.keys()) {
      const id = new Long(key);
      if (!Mgr.friend.FindPlayer(id)) this._MarkRead(id);
    }
  }

  /** Marks a chat as read here. Returns true if it had unread lines. */
  private _MarkRead(id: Long): boolean {
    const talk = this.TalkWith(id);
    if (!talk.unreadCount) return false;
    talk.unreadCount = 0;
    this.unreadMark.Changed();
    return true;
  }

  /** Requests the saved lines, which the server then counts as read: once, and again if it has counted others since. */
  SendReqChatRecordMessage(id: Long): void {
    const talk = this.TalkWith(id);
    if (talk.isRequested) return;
    talk.isRequested = true;
    Mgr.msgMgr.Send(new ReqChatRecordMessage({ targetId: id }));
  }

  /** Adds a line of the game to a chat that doesn't have it yet. */
  AddRemark(partnerId: Long, text: string): void {
    const { lines } = this.TalkWith(partnerId);
    if (lines.some(({ type, j_content }) => type === remarkType && j_content === text)) return;
    lines.push({ ...CreateGameLine(remarkType, text), time: ServerSeconds() });
  }

  protected AddPrivateLine(line: ChatLine): void {
    const isOwn = line.playerId!.Equal(Mgr.player.mainPlayer.sid);
    const partnerId = isOwn ? line.targetPlayerId! : line.playerId!;
    const talk = this.TalkWith(partnerId);
    line.time = ServerSeconds();
    talk.lines.push(line);
    if (talk.lines.length > maxLines) talk.lines.shift();
    if (!isOwn && this._partnerId !== partnerId.toString()) {
      talk.unreadCount++;
      this.unreadMark.Changed();
    }
    Mgr.friend.OnChatChanged(partnerId, Mgr.login.GetServerTime());
  }

  /**
   * Receives the saved lines, the newest first. Lines that are here already stay: a server may save no line, and of
   * shown items only the model.
   */
  RecvResChatRecordMessage({ playerId, chatRecordList }: ResChatRecordMessage): void {
    const talk = this.TalkWith(playerId);
    const knownLines = [...talk.lines];
    const savedLines = chatRecordList.map((record) => {
      const line = this._ReadRecord(playerId, record);
      const index = knownLines.findLastIndex((one) => IsSameLine(one, line));
      return index < 0 ? line : assign(knownLines.splice(index, 1)[0], { time: line.time });
    });
    savedLines.reverse();
    talk.lines = [...savedLines, ...knownLines].sort((a, b) => a.time! - b.time!);
    if (savedLines.length) Mgr.friend.OnChatChanged(playerId, chatRecordList[0].time.ToNumber());
  }

  private _ReadRecord(partnerId: Long, { who, content, time }: ChatRecordInfo): ChatLine {
    const { sid, name, job } = Mgr.player.mainPlayer;
    const partnerInfo = Mgr.friend.FindPlayer(partnerId);
    return {
      playerId: who ? sid : partnerId,
      name: who ? name : (partnerInfo?.name ?? ''),
      type: channels.PRIVATE,
      targetPlayerId: who ? partnerId : sid,
      extraResInfo: new ExtraResInfo({ job: who ? job : (partnerInfo?.sex ?? 0) }),
      j_content: AddFaceMarkup(content ?? ''),
      time: Math.floor(time.ToNumber() / 1000),
    };
  }

  /**
   * Sent after each login for each partner who has written meanwhile. The bundled world also sends it after each
   * private line, which no server has to.
   */
  RecvResOfflineChatCountMessage({ sourceId, count }: ResOfflineChatCountMessage): void {
    const talk = this.TalkWith(sourceId);
    talk.isRequested = false;
    if (sourceId.toString() === this._partnerId) return;
    talk.unreadCount = count;
    this.unreadMark.Changed();
    Mgr.friend.OnChatChanged(sourceId);
  }
}
