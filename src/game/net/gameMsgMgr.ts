import { BinStream } from '#engine/net/binStream';
import { type ConnectionTarget, MessageMgr_Native } from '#engine/net/messageMgrNative';
import { Fq } from '#engine/tool/fq';
import { Profiler } from '#engine/tool/profiler';
import { ErrorText } from '#engine/tool/toolBase';
import type { SentRequest } from '#engine/ui/base/uiHooks';
import { TimerUtil } from '#engine/utils/timerUtil';
import { EnterGameMgr } from '#game/main/enterGameMgr';
import { Mgr } from '#game/main/mgr';
import type { ResSessionCreateMessage } from '#game/module/login/loginMessages';
import { director } from '#platform/director';
import { log } from '#platform/log';
import { touches } from '#platform/touch';
import { LookForUpdate } from '../../hotUpdatePanel';
import { ConnectMgr } from './connectMgr';
import { FrameError, ReadFrames } from './frames';
import { MsgSender } from './msgSender';
import type { ReceivedMessage } from './protocol';

type Callback = (() => void) | null | undefined;

const sessionCreateId = 100107;
/** Shown when the connection to the battle server is closed, or can't be opened. */
export const crossNotices = { closed: '跨服服务器连接关闭!', failed: '跨服服务器连接错误! ' };
const closedNotice = '服务器连接关闭!';
const pressAgainNotice = '刚才断线，请先看看成了没有，没成再点一次';
const updateQuestion = '游戏有新版本，现在更新吗？';
/** A player who doesn't update now isn't asked again within this time, however often the connection is lost. */
const updateQuestionPauseMs = 3_600_000;
/** After this time without a session message, no server is there. The login itself may take longer, as with a queue. */
const maxGreetingMs = 20_000;

/** States of the main connection, each with those that may follow. `away` may follow all of them. */
const nextStatesByState = {
  /** At the login screen. */
  away: ['entering'],
  /** Connecting and logging in. */
  entering: ['playing'],
  playing: ['comingBack'],
  /** The connection was lost, and the player isn't back on the map yet. */
  comingBack: ['comingBack', 'playing'],
} satisfies Record<string, string[]>;
export type ConnectionState = keyof typeof nextStatesByState;

/** True for messages that are handled before the main player exists: login, the player's own record, the GM level. */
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
  private _state: ConnectionState = 'away';
  private _greetingTimer: number | undefined;
  /** How often the main connection was lost. */
  lossCount = 0;
  /** The main connection was last lost while the player was on the battle server. */
  private _wasOnBattleServer = false;
  private _nextUpdateQuestionMs = 0;
  /** If it is set, the connection isn't opened again after its close, and the player is told this. */
  private _closeReason: string | null = null;
  // Both times are those of `touches.now()`.
  private _lastReceivedAt = 0;
  /** A message that comes later than this may be the answer to the last press. */
  private _answerPossibleFrom = 0;
  /** The connection was lost before the last press was answered. */
  private _isLastPressUnanswered = false;

  get state(): ConnectionState {
    return this._state;
  }

  IsLoggedIn(): boolean {
    return this._state !== 'away' && this._state !== 'entering';
  }

  /** Changes the state. False if the new one may not follow, which changes nothing. */
  ChangeState(state: ConnectionState): boolean {
    const isNext = state === 'away' || (nextStatesByState[this._state] as readonly string[]).includes(state);
    if (isNext) this._state = state;
    if (state === 'away') {
      this._isLastPressUnanswered = false;
      this._closeReason = null;
    }
    return isNext;
  }

  /** Called when a click has sent requests to the server. */
  OnClicked(requests: readonly SentRequest[]): void {
    this.requests.OnClicked(requests);
    this._answerPossibleFrom = this.requests.list.at(-1)!.answerableFrom;
    this._isLastPressUnanswered ||= this._state === 'comingBack';
  }

  /**
   * Called when the player is back on the map. An unanswered request isn't sent again, since the server may have carried
   * it out, such as a purchase: the player is told to check that before pressing again.
   */
  Resume(): void {
    if (this.ChangeState('playing') && this._isLastPressUnanswered) Mgr.tips.ShowNotice(pressAgainNotice);
    this._isLastPressUnanswered = false;
  }

  /**
   * The server forbids to open the connection again. Until it closes this one, the game goes on as usual. Without a
   * reason, an earlier one stays.
   */
  ForbidReconnecting(reason = this._closeReason ?? closedNotice): void {
    this._closeReason = reason;
  }

  Connect(ip: string, port: number, cbopen?: Callback, cberror?: Callback, cbclose?: Callback): void {
    this._cbOnOpen = cbopen;
    this._cbOnError = cberror;
    this._cbOnClose = cbclose;
    this._orgSendMsgNum = 0;
    this._msgBuff.Clear();
    ConnectMgr.Stop();
    // A server may accept the connection and never answer. Repeated attempts don't extend the time.
    this._greetingTimer ??= TimerUtil.SetTimeout(this, this.GiveUpConnecting, maxGreetingMs);
    this.ChangeState('away');
    this.ChangeState('entering');
    this._msgMgr.Connect(ip, port, this, false);
  }

  private _ClearGreetingTimer(): void {
    TimerUtil.ClearTimeout(this._greetingTimer);
    this._greetingTimer = undefined;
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
    // The server starts a new counter. Requests with the old one would be taken for forged, so none is sent before that.
    this._orgSendMsgNum = 0;
    this._msgBuff.Clear();
    this._msgMgr.Connect(this._msgMgr._ip!, this._msgMgr._port!, this, false, 5);
  }

  /** Closes a connection without calling its callback. The main one isn't opened again. */
  CloseSocket(isCross?: boolean): void {
    const transport = this._TransportOf(!!isCross);
    transport?.Close();
    transport?.ClearConnectTimer();
    if (isCross) return;
    this._ClearGreetingTimer();
    this.ChangeState('away');
    ConnectMgr.Stop();
  }

  /** Called when no server has answered for too long. */
  GiveUpConnecting(): void {
    this.ReturnToLogin(closedNotice);
  }

  /** Returns to the login screen and says why. Without a login it is still open, with the typed name and password. */
  ReturnToLogin(text: string): void {
    if (this.IsLoggedIn()) EnterGameMgr.Logout();
    else this.CloseSocket(false);
    Mgr.tips.ShowMessage(text);
  }

  IsConnected(): boolean {
    return this._msgMgr.IsConnected();
  }

  IsInCross(): boolean {
    return this._crossSocket?.IsConnected() ?? false;
  }

  protected _TransportOf(isCross: boolean): MessageMgr_Native | undefined {
    return isCross ? this._crossSocket : this._msgMgr;
  }

  OnOpen(isCross: boolean): void {
    log(`服务器连接成功! isCross: ${isCross}`);
  }

  OnError(isCross: boolean): void {
    if (isCross) {
      Mgr.tips.ShowMessage(crossNotices.failed);
      this._cbOnCrossError?.();
      return;
    }
    if (this._state === 'away') return;
    // Also if the connection was lost during the login.
    if (this._state === 'comingBack' || ConnectMgr.isTrying) ConnectMgr.Start();
    else this.ReturnToLogin(closedNotice);
    this._cbOnError?.();
  }

  /** The connection was lost, or the heartbeat got no answer. */
  OnClose(isCross: boolean): void {
    if (isCross) {
      this._crossSocket?.Close();
      Mgr.tips.ShowMessage(this._closeReason ?? crossNotices.closed);
      this._cbOnCrossClose?.();
      return;
    }
    if (this._state === 'away') return;
    this._msgMgr.Close();
    this.lossCount++;
    this._isLastPressUnanswered ||= this._answerPossibleFrom >= this._lastReceivedAt;
    // The connection to the battle server ends with the main one.
    const isOnBattleServer = !!this._crossSocket?.IsConnectedOrConnecting();
    // A player whose way back is interrupted is still on the way to the team's dungeon.
    if (this._state !== 'comingBack' || isOnBattleServer) this._wasOnBattleServer = isOnBattleServer;
    this.CloseSocket(true);
    this.requests.Clear();
    Mgr.cross.OnCrossClose(isOnBattleServer);
    Mgr.LineLost();
    if (this._closeReason) this.ReturnToLogin(this._closeReason);
    else {
      // A player who isn't logged in yet has no map to return to, and stays in the state `entering`.
      this.ChangeState('comingBack');
      ConnectMgr.Start();
    }
    this._cbOnClose?.();
  }

  OnMessage(data: Uint8Array, isCross: boolean): void {
    this._lastReceivedAt = touches.now();
    // Only the battle server answers the heartbeat while the player is there.
    if (isCross === this.IsInCross()) Mgr.login.OnDataReceived();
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
      this._OnFrameError(error, isCross);
      return;
    }
    for (const message of messages) this._HandleMessage(message, isCross);
    Profiler.RecordUpdate(Profiler.AFTER_NET);
  }

  /** The borders of the frames are lost: the messages of this event are dropped, and the connection is closed. */
  private _OnFrameError(error: unknown, isCross: boolean): void {
    if (!(error instanceof FrameError)) throw error;
    log(`消息错误信息：${error.message} isCross: ${isCross}`);
    if (error.cause) Fq.Error(error.cause);
    const text = `消息错误信息：${error.id} isCross: ${isCross}`;
    if (!isCross) {
      this.ReturnToLogin(text);
      return;
    }
    this.CloseSocket(true);
    Mgr.tips.ShowMessage(text);
    this._cbOnCrossClose?.();
  }

  /** Asks whether to restart the game for a newer version. */
  private _AskForUpdate(): void {
    const now = TimerUtil.GetTimer();
    if (now < this._nextUpdateQuestionMs) return;
    this._nextUpdateQuestionMs = now + updateQuestionPauseMs;
    Mgr.tips.AskPlayer(updateQuestion, () => director.restart());
  }

  private _HandleMessage(message: ReceivedMessage, isCross: boolean): void {
    const id = message.getId();
    if (id === sessionCreateId) {
      const { id1, id2, rnd } = message as unknown as ResSessionCreateMessage;
      this.RecSessionId(id1, id2, rnd, isCross);
      // Only now is the server known to be there: a proxy before it may accept a connection and drop it again.
      if (isCross) Mgr.tips.WithdrawDialog(updateQuestion);
      else {
        ConnectMgr.Pause();
        this._ClearGreetingTimer();
        // The server takes the player back to the team's dungeon, where the others need help.
        if (!this._wasOnBattleServer) LookForUpdate(() => this._AskForUpdate());
      }
      Fq.Log(`收到sesstionId ${isCross}`);
      (isCross ? this._cbOnCrossOpen : this._cbOnOpen)?.();
      return;
    }
    if (!Mgr.mainPlayer && !IsForLogin(id)) {
      Fq.Log(`玩家未初始化，忽略消息:${id} isCross: ${isCross}`);
      return;
    }
    this.requests.OnReceived(message);
    Profiler.LogMessage(id);
    try {
      message.action();
    } catch (error) {
      Fq.Error(ErrorText(`消息调用执行错误:${id}`, error));
    } finally {
      Profiler.LogMessage(id, true);
      this.requests.OnHandled();
    }
  }
}
