import { BinStream } from '#engine/net/binStream';
import { type ConnectionTarget, MessageMgr_Native } from '#engine/net/messageMgrNative';
import { Fq } from '#engine/tool/fq';
import { Profiler } from '#engine/tool/profiler';
import { ErrorText } from '#engine/tool/toolBase';
import type { Question } from '#engine/ui/base/uiHooks';
import { TimerUtil } from '#engine/utils/timerUtil';
import { EnterGameMgr } from '#game/main/enterGameMgr';
import { Mgr } from '#game/main/mgr';
import type { ResSessionCreateMessage } from '#game/module/login/loginMessages';
import { log } from '#platform/log';
import { touches } from '#platform/touch';
import { ConnectMgr } from './connectMgr';
import { FrameError, ReadFrames } from './frames';
import { MsgSender } from './msgSender';
import type { ReceivedMessage } from './protocol';

type Callback = (() => void) | null | undefined;

const sessionCreate = 100107;
export const crossClosed = '跨服服务器连接关闭!';
const closed = '服务器连接关闭!';
const doubt = '刚才断线，没点成的请再点一次';
/** Milliseconds in which a server lets in whoever knocks, or says why not. */
const longestEntry = 20_000;

/** Where the player stands with his server, and what may follow; from everywhere he may go away. */
const ways = {
  /** At the login screen. */
  away: ['entering'],
  /** On his way in: the server hasn't let him in yet. */
  entering: ['playing', 'over'],
  playing: ['comingBack', 'over'],
  /** His line was lost, and he doesn't stand on his map again yet. */
  comingBack: ['comingBack', 'playing', 'over'],
  /** He may play on as long as his line lives; nobody opens another. */
  over: [],
} satisfies Record<string, string[]>;
export type LineState = keyof typeof ways;

/** What may be acted on before the main player exists: the login module, the player's own record, the GM level. */
const IsForLogin = (id: number) => (id >= 100000 && id <= 100999) || id === 103101 || id === 200101;

/** The client's one message manager: the main connection, the battle server's, and every message on either. */
export class GameMsgMgr extends MsgSender implements ConnectionTarget {
  private readonly _msgMgr = new MessageMgr_Native();
  private readonly _msgBuff = new BinStream();
  private _cbOnOpen: Callback;
  private _cbOnError: Callback;
  private _cbOnClose: Callback;

  private _crossSocket: MessageMgr_Native | undefined;
  private _crossBuff: BinStream | undefined;
  private _cbOnCrossOpen: Callback;
  private _cbOnCrossError: Callback;
  private _cbOnCrossClose: Callback;

  private _lastMsgID = 0;
  private _state: LineState = 'away';
  private _entryTimer: number | undefined;
  /** What is told once the line of a session that is over closes. */
  private _farewell = closed;
  /** When the server has spoken last, and from when on that answers what was pressed last, in `touches.now()`. */
  private _heard = 0;
  private _answeredFrom = 0;
  /** What is told now was asked for by somebody who has gone on since: it opens no window. */
  isBelated = false;
  /** The line was cut before what he has pressed was answered. */
  private _isInDoubt = false;

  get state(): LineState {
    return this._state;
  }

  IsLetIn(): boolean {
    return this._state !== 'away' && this._state !== 'entering';
  }

  /** The server has taken his line, and hasn't let him in yet. */
  IsEntering(): boolean {
    return this._state === 'entering' && this.IsConnected();
  }

  /** False where that doesn't follow: nothing has changed then. */
  Turn(state: LineState): boolean {
    const isNext = state === 'away' || (ways[this._state] as readonly string[]).includes(state);
    if (isNext) this._state = state;
    if (state === 'away') this._isInDoubt = false;
    return isNext;
  }

  /** A finger has asked the server for something. */
  Asked(questions: readonly Question[]): void {
    this.questions.Pressed(questions);
    // What is on its way already comes in half the time.
    this._answeredFrom = (touches.now() + this.questions.list.at(-1)!.usual) / 2;
    this._isInDoubt ||= this._state === 'comingBack';
  }

  /** He is back: whatever he has pressed in vain he can only press again himself, since it may have been heard. */
  Resume(): void {
    if (this.Turn('playing') && this._isInDoubt) Mgr.tips.ShowNotice(doubt);
    this.questions.Answer();
    this._isInDoubt = false;
  }

  /** The server has ended this session: when it closes the line, the player reads why. */
  EndWith(farewell = closed): void {
    if (this.Turn('over')) this._farewell = farewell;
  }

  Connect(ip: string, port: number, cbopen?: Callback, cberror?: Callback, cbclose?: Callback): void {
    this._cbOnOpen = cbopen;
    this._cbOnError = cberror;
    this._cbOnClose = cbclose;
    this._orgSendMsgNum = 0;
    this._msgBuff.Clear();
    ConnectMgr.Stop();
    // Whoever knocks again and again has waited since the first time.
    if (this._state !== 'entering') {
      TimerUtil.ClearTimeout(this._entryTimer);
      this._entryTimer = TimerUtil.SetTimeout(this, this._EndEntry, longestEntry);
    }
    this.Turn('away');
    this.Turn('entering');
    this._msgMgr.Connect(ip, port, this, false);
  }

  /** A server may take the line and never say a word. */
  private _EndEntry(): void {
    if (this._state === 'entering') this.End(closed);
  }

  ConnectCross(ip: string, port: number, cbopen?: Callback, cberror?: Callback, cbclose?: Callback): void {
    this._cbOnCrossOpen = cbopen;
    this._cbOnCrossError = cberror;
    this._cbOnCrossClose = cbclose;
    this._crossMsgNum = 0;
    this._crossSocket ??= new MessageMgr_Native();
    this._crossBuff ??= new BinStream();
    this._crossBuff.Clear();
    this._crossSocket.Connect(ip, port, this, true);
  }

  /** Opens the main connection again, to the same place and with the same callbacks. */
  Recconect(): void {
    // The new line has a count of its own: what leaves before the server has told it would be taken for forged.
    this._orgSendMsgNum = 0;
    this._msgBuff.Clear();
    this._msgMgr.Connect(this._msgMgr._ip!, this._msgMgr._port!, this, false, 5);
  }

  /** Closes without a report. Closed from here, the main connection stays closed. */
  CloseSocket(isCross?: boolean): void {
    const transport = this._Transport(!!isCross);
    transport?.Close();
    transport?.ClearConnectTimer();
    if (isCross) return;
    this.Turn('away');
    ConnectMgr.Stop();
  }

  /** Reconnecting has come to its limit. */
  GiveUp(): void {
    this.End(closed);
  }

  /** The player is back at the login, and reads why. Who wasn't let in is there still, with what he has typed. */
  End(text: string): void {
    if (this.IsLetIn()) EnterGameMgr.Logout();
    else this.CloseSocket(false);
    Mgr.tips.Tell(text);
  }

  IsConnected(): boolean {
    return this._msgMgr.IsConnected();
  }

  IsInCross(): boolean {
    return this._crossSocket?.IsConnected() ?? false;
  }

  protected _Transport(isCross: boolean): MessageMgr_Native | undefined {
    return isCross ? this._crossSocket : this._msgMgr;
  }

  OnOpen(isCross: boolean): void {
    log(`服务器连接成功! isCross: ${isCross}`);
  }

  OnError(isCross: boolean): void {
    if (isCross) {
      Mgr.tips.Tell('跨服服务器连接错误! ');
      this._cbOnCrossError?.();
      return;
    }
    if (this._state === 'away') return;
    if (this._state === 'comingBack') ConnectMgr.Start();
    else this.End(closed);
    this._cbOnError?.();
  }

  /** The connection was lost, or is given up for lost by the heartbeat's watch. */
  OnClose(isCross: boolean): void {
    if (isCross) {
      this._crossSocket?.Close();
      Mgr.tips.Tell(this._state === 'over' ? this._farewell : crossClosed);
      this._cbOnCrossClose?.();
      return;
    }
    if (this._state === 'away') return;
    this._msgMgr.Close();
    this._isInDoubt ||= this._answeredFrom >= this._heard;
    // The other one doesn't outlive it.
    const wasAbroad = !!this._crossSocket?.IsWanted();
    this.CloseSocket(true);
    Mgr.cross.OnCrossClose(wasAbroad);
    Mgr.LineLost();
    // Whoever isn't in yet has no map to come back to, but nor has he been refused.
    if (this._state === 'entering' || this.Turn('comingBack')) ConnectMgr.Start();
    else this.End(this._farewell);
    this._cbOnClose?.();
  }

  OnMessage(data: Uint8Array, isCross: boolean): void {
    this._heard = touches.now();
    const buffer = (isCross ? this._crossBuff : this._msgBuff)!;
    Profiler.RecordUpdate(Profiler.BEFORE_NET);
    buffer.WriteBytes(data);
    buffer.Rewind();
    let messages: ReceivedMessage[];
    try {
      messages = ReadFrames(buffer, (id, isKnown) => {
        if (!isKnown) log(`客户端缺少消息 ${id}上一个消息:${this._lastMsgID} isCross: ${isCross}`);
        this._lastMsgID = id;
      });
    } catch (error) {
      this._Refuse(error, isCross);
      return;
    }
    for (const message of messages) this._Act(message, isCross);
    Profiler.RecordUpdate(Profiler.AFTER_NET);
  }

  /** A stream that cannot be followed has lost its frame borders: nothing of the event counts, and the line is cut. */
  private _Refuse(error: unknown, isCross: boolean): void {
    if (!(error instanceof FrameError)) throw error;
    log(`消息错误信息：${error.message} isCross: ${isCross}`);
    if (error.cause) Fq.Error(error.cause);
    const text = `消息错误信息：${error.id} isCross: ${isCross}`;
    if (!isCross) {
      this.End(text);
      return;
    }
    this.CloseSocket(true);
    Mgr.tips.Tell(text);
    this._cbOnCrossClose?.();
  }

  private _Act(message: ReceivedMessage, isCross: boolean): void {
    const id = message.getId();
    if (id === sessionCreate) {
      const { id1, id2, rnd } = message as unknown as ResSessionCreateMessage;
      this.RecSessionId(id1, id2, rnd, isCross);
      // Whoever stands before a server that is away may take the line, and drop it again.
      if (!isCross) ConnectMgr.Stop();
      Fq.Log(`收到sesstionId ${isCross}`);
      (isCross ? this._cbOnCrossOpen : this._cbOnOpen)?.();
      return;
    }
    if (!Mgr.mainPlayer && !IsForLogin(id)) {
      Fq.Log(`玩家未初始化，忽略消息:${id} isCross: ${isCross}`);
      return;
    }
    this.questions.Hear(message);
    this.isBelated = this.questions.IsBelated(id);
    Profiler.LogMessage(id);
    try {
      message.action();
    } catch (error) {
      Fq.Error(ErrorText(`消息调用执行错误:${id}`, error));
    } finally {
      Profiler.LogMessage(id, true);
      this.isBelated = false;
    }
  }
}
