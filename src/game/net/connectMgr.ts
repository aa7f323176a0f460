import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';

/** An attempt takes only seconds. If the last one is longer ago than this, the device was asleep. */
const minSleepMs = 60_000;

/** Reconnects the main connection after a drop: attempt after attempt, with a notice now and then, up to a deadline. */
export const ConnectMgr = {
  /** Reconnecting is given up after this time, in milliseconds. */
  LIMIT: 600_000,
  /** Least time between the beginnings of two attempts, in milliseconds. */
  PAUSE: 1000,

  _timeId: -1,
  _nextId: -1,
  _lastTry: 0,
  _endTime: 0,

  /** The current main connection is a reconnection: the map is entered again on the same spot. */
  get isReconnect(): boolean {
    return Mgr.msgMgr.state === 'comingBack';
  },

  /** True from the loss of the connection until it is back or given up. */
  get isTrying(): boolean {
    return ConnectMgr._timeId !== -1;
  },

  Start(): void {
    const now = TimerUtil.GetTimer();
    if (!ConnectMgr.isTrying) {
      ConnectMgr._timeId = TimerUtil.TimeUpdate(ConnectMgr.OnTimer, ConnectMgr, 5);
      ConnectMgr._endTime = now + ConnectMgr.LIMIT;
    }
    // A refused connection fails at once; without the pause it would be tried again without end in the same frame.
    const waitMs = ConnectMgr._lastTry + ConnectMgr.PAUSE - now;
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

  Stop(): void {
    if (ConnectMgr.isTrying) TimerUtil.ClearTimeUpdate(ConnectMgr._timeId);
    ConnectMgr._timeId = -1;
    ConnectMgr._DropNext();
  },

  OnTimer(): void {
    const now = TimerUtil.GetTimer();
    // The device was asleep and has tried nothing: the time starts again.
    if (now - ConnectMgr._lastTry > minSleepMs) ConnectMgr._endTime = now + ConnectMgr.LIMIT;
    if (now >= ConnectMgr._endTime) Mgr.msgMgr.GiveUpReconnecting();
    else Mgr.tips.ShowNotice('网络不稳，系统自动重连中，操作可能会有延迟，请稍后。');
  },
};
