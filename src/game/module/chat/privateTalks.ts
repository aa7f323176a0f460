import { Long } from '#engine/net/long';
import { Mgr } from '#game/main/mgr';
import { Mark } from '#game/utils/mark';
import { EnumChatChannelType as channels } from './chatChannel';
import { aside, type ChatLine, OwnLine, voiceWords } from './chatLine';
import { VoiceIn } from './chatLinks';
import {
  type ChatRecordInfo,
  ExtraResInfo,
  ReqChatRecordMessage,
  type ResChatRecordMessage,
  type ResOfflineChatCountMessage,
} from './chatMessages';
import { DrawFaces } from './faces';

/** What the player and somebody else have said to each other. */
export interface PrivateTalk {
  /** The oldest first. */
  lines: ChatLine[];
  unread: number;
  /** The server has been asked for what was said before. */
  isAsked: boolean;
  /** He has read words of which the server doesn't know that he has. */
  isAhead: boolean;
}

const mostLines = 2000;
const Seconds = () => Math.floor(Mgr.login.GetServerTime() / 1000);

/** In seconds: so long a word may have been under way. */
const underWay = 5;
const WithoutMarkup = ({ j_content }: ChatLine): string => j_content.replace(/<[^>]*>/g, '');
const IsSame = (one: ChatLine, other: ChatLine): boolean =>
  one.playerId!.Equal(other.playerId) &&
  Math.abs(one.time! - other.time!) <= underWay &&
  WithoutMarkup(one) === WithoutMarkup(other);

/** The player's talks, by the other one's id. */
export class PrivateTalks {
  private _talks = new Map<string, PrivateTalk>();
  /** With whom he speaks just now: nothing of it waits to be read. */
  private _partner = '';
  readonly newWords = new Mark(() => [...this._talks.values()].reduce((sum, { unread }) => sum + unread, 0));

  /** While his line was cut others may have gone on. */
  Entered(): void {
    for (const talk of this._talks.values()) talk.isAsked = false;
    if (this._partner) this.SendReqChatRecordMessage(new Long(this._partner));
  }

  protected ForgetTalks(): void {
    this._talks = new Map();
    this._partner = '';
  }

  TalkWith(id: Long): PrivateTalk {
    const key = id.toString();
    let talk = this._talks.get(key);
    if (!talk) {
      talk = { lines: [], unread: 0, isAsked: false, isAhead: false };
      this._talks.set(key, talk);
    }
    return talk;
  }

  /** The player looks at a talk, or at none. */
  ReadTalk(id: Long | null): void {
    const before = this._partner;
    this._partner = id?.toString() ?? '';
    if (before !== this._partner && this._talks.get(before)?.isAhead) this._Ask(new Long(before));
    if (!id) return;
    this._Heed(id);
    this.SendReqChatRecordMessage(id);
  }

  /** Nobody needs to read what waits there. */
  Dismiss(id: Long): void {
    if (this._Heed(id)) this._Ask(id);
  }

  /** Whether something has waited there. */
  private _Heed(id: Long): boolean {
    const talk = this.TalkWith(id);
    if (!talk.unread) return false;
    talk.unread = 0;
    this.newWords.Changed();
    return true;
  }

  /** Once for each talk. */
  SendReqChatRecordMessage(id: Long): void {
    if (!this.TalkWith(id).isAsked) this._Ask(id);
  }

  /** For all that was said there: from then on it has been read. */
  private _Ask(id: Long): void {
    Object.assign(this.TalkWith(id), { isAsked: true, isAhead: false });
    Mgr.msgMgr.Send(new ReqChatRecordMessage({ targetId: id }));
  }

  /** The game itself has something to say in a talk. */
  Remark(partner: Long, text: string): void {
    this.TalkWith(partner).lines.push({ ...OwnLine(aside, text), time: Seconds() });
  }

  protected HearPrivate(line: ChatLine): void {
    const isOwn = line.playerId!.Equal(Mgr.player.mainPlayer.sid);
    const partner = isOwn ? line.targetPlayerId! : line.playerId!;
    const talk = this.TalkWith(partner);
    line.time = Seconds();
    talk.lines.push(line);
    if (talk.lines.length > mostLines) talk.lines.shift();
    // Who answers has read.
    talk.isAhead = !isOwn;
    if (!isOwn && this._partner !== partner.toString()) {
      talk.unread++;
      this.newWords.Changed();
    }
    Mgr.friend.Spoken(partner, Mgr.login.GetServerTime());
    // Who hadn't spoken with him lately belongs there now.
    if (!Mgr.friend.latelyList.ContainsKey(partner.toString())) Mgr.friend.SendReqFriendListInfoMessage();
  }

  /**
   * All that the server has kept, the newest first: also what has been heard here since. That stays as it was heard: a piece
   * that somebody has shown is remembered by its kind alone.
   */
  RecvResChatRecordMessage({ playerId, chatRecordList }: ResChatRecordMessage): void {
    const talk = this.TalkWith(playerId);
    const remarks = talk.lines.filter(({ type }) => type === aside);
    const heard = talk.lines.filter(({ type }) => type !== aside);
    const said = chatRecordList.map((record) => {
      const line = this._Remember(playerId, record);
      const at = heard.findLastIndex((one) => IsSame(one, line));
      return at < 0 ? line : Object.assign(heard.splice(at, 1)[0], { time: line.time });
    });
    said.reverse();
    talk.lines = [...said, ...remarks].sort((a, b) => a.time! - b.time!);
    if (said.length) Mgr.friend.Spoken(playerId, chatRecordList[0].time.ToNumber());
  }

  private _Remember(partner: Long, { who, content, time }: ChatRecordInfo): ChatLine {
    const { sid, name, job } = Mgr.player.mainPlayer;
    const other = Mgr.friend.Find(partner);
    const voice = VoiceIn(content ?? '');
    return {
      playerId: who ? sid : partner,
      name: who ? name : (other?.name ?? ''),
      type: channels.PRIVATE,
      targetPlayerId: who ? partner : sid,
      extraResInfo: new ExtraResInfo({ job: who ? job : (other?.icon ?? 0) }),
      j_content: voice ? voiceWords : DrawFaces(content ?? ''),
      voice,
      time: Math.floor(time.ToNumber() / 1000),
    };
  }

  /** What he hasn't read yet as he comes. */
  RecvResOfflineChatCountMessage({ sourceId, count }: ResOfflineChatCountMessage): void {
    if (sourceId.toString() === this._partner) return;
    const talk = this.TalkWith(sourceId);
    talk.unread = count;
    talk.isAsked = false;
    this.newWords.Changed();
    Mgr.friend.Spoken(sourceId);
  }
}
