import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';

/** An attempt takes only seconds. If the last one is longer ago than this, the device was asleep. */
const minSleepMs = 60_000;
/** The longest pause between two attempts. */
const maxPauseMs = 5000;

/** Reconnects the main connection after a drop: attempt after attempt, with a notice now and then, up to a deadline. */
export const ConnectMgr = {
  /** Reconnecting is given up after this time, in milliseconds. */
  LIMIT: 600_000,
  /** Least time between two attempts, in milliseconds. */
  PAUSE: 1000,

  _timeId: -1,
  _nextId: -1,
  _lastTry: 0,
  /** When reconnecting is given up; 0 while the player is logged in. */
  _endTime: 0,

  /** The current main connection is a reconnection: the map is entered again on the same spot. */
  get isReconnect(): boolean {
    return Mgr.msgMgr.state === 'comingBack';
  },

  /** True from the loss of the connection until a server answers, or reconnecting is given up. */
  get isTrying(): boolean {
    return ConnectMgr._timeId !== -1;
  },

  /** True while the server lets the player wait for the login, such as in a queue. */
  get isLoginPending(): boolean {
    return (ConnectMgr._endTime !== 0 || Mgr.msgMgr.state === 'entering') && !ConnectMgr.isTrying;
  },

  Start(): void {
    const now = TimerUtil.GetTimer();
    const hasLoginFailed = ConnectMgr.isLoginPending;
    if (!ConnectMgr.isTrying) ConnectMgr._timeId = TimerUtil.TimeUpdate(ConnectMgr.OnTimer, ConnectMgr, 5);
    const isFirst = !ConnectMgr._endTime;
    if (isFirst) ConnectMgr._endTime = now + ConnectMgr.LIMIT;
    else if (ConnectMgr._GiveUpIfOver()) return;
    // If the server answers each attempt and closes the connection again, the timer is never due.
    if (hasLoginFailed) ConnectMgr.OnTimer();
    // The first attempt follows at once, unless the player was logged in only for a moment. Later ones are spread, since
    // after a restart of the server all its players come back.
    const waitMs = isFirst
      ? ConnectMgr._lastTry + ConnectMgr.PAUSE - now
      : ConnectMgr.PAUSE + Math.random() * (maxPauseMs - ConnectMgr.PAUSE);
    if (waitMs <= 0) ConnectMgr._Try();
    else if (ConnectMgr._nextId === -1)
      ConnectMgr._nextId = TimerUtil.SetTimeout(ConnectMgr, ConnectMgr._Try, Math.max(waitMs, 50));
  },

  _Try(): void {
    ConnectMgr._DropNext();
    ConnectMgr._lastTry = TimerUtil.GetTimer();
    Mgr.msgMgr.Recconect();
  },

  _DropNext(): void {
    if (ConnectMgr._nextId !== -1) TimerUtil.ClearTimeout(ConnectMgr._nextId);
    ConnectMgr._nextId = -1;
  },

  /** Called when a server has answered. If it refuses the player, the attempts go on, up to the same deadline. */
  Pause(): void {
    if (ConnectMgr.isTrying) TimerUtil.ClearTimeUpdate(ConnectMgr._timeId);
    ConnectMgr._timeId = -1;
    ConnectMgr._DropNext();
  },

  /** Called when the player is logged in, or has left the game. */
  Stop(): void {
    ConnectMgr.Pause();
    ConnectMgr._endTime = 0;
  },

  /** Ends the attempts if they have taken too long, and returns true then. */
  _GiveUpIfOver(): boolean {
    const now = TimerUtil.GetTimer();
    // The device was asleep and has tried nothing: the time starts again.
    if (now - ConnectMgr._lastTry > minSleepMs) ConnectMgr._endTime = now + ConnectMgr.LIMIT;
    const isOver = now >= ConnectMgr._endTime;
    if (isOver) Mgr.msgMgr.GiveUpConnecting();
    return isOver;
  },

  OnTimer(): void {
    if (!ConnectMgr._GiveUpIfOver()) Mgr.tips.ShowNotice('网络不稳，系统自动重连中，操作可能会有延迟，请稍后。');
  },
};
