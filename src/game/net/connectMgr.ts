import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';

/** In ms: an attempt ends within seconds. Who has made none for so long has slept. */
const slept = 60_000;

/** Reconnects the main connection after a drop: attempt after attempt, with a notice now and then, up to a deadline. */
export const ConnectMgr = {
  /** How long to go on, and the least time from one attempt to the next, in ms. */
  LIMIT: 600_000,
  PAUSE: 1000,

  _timeId: -1,
  _nextId: -1,
  _lastTry: 0,
  _endTime: 0,

  /** The current main connection is a reconnection: the map is entered again on the same spot. */
  get isReconnect(): boolean {
    return Mgr.msgMgr.state === 'comingBack';
  },

  /** The player is told so every few seconds. */
  get isTrying(): boolean {
    return ConnectMgr._timeId !== -1;
  },

  Start(): void {
    const now = TimerUtil.GetTimer();
    if (!ConnectMgr.isTrying) {
      ConnectMgr._timeId = TimerUtil.TimeUpdate(ConnectMgr.OnTimer, ConnectMgr, 5, 1000);
      ConnectMgr._endTime = now + ConnectMgr.LIMIT;
    }
    // A refused connection fails at once; without the pause it would be tried again without end in the same frame.
    const wait = ConnectMgr._lastTry + ConnectMgr.PAUSE - now;
    if (wait <= 0) ConnectMgr._Try();
    else if (ConnectMgr._nextId === -1)
      ConnectMgr._nextId = TimerUtil.SetTimeout(ConnectMgr, ConnectMgr._Try, Math.max(wait, 50));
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
    // A phone that was locked meanwhile has tried nothing.
    if (now - ConnectMgr._lastTry > slept) ConnectMgr._endTime = now + ConnectMgr.LIMIT;
    if (now >= ConnectMgr._endTime) Mgr.msgMgr.GiveUp();
    else Mgr.tips.ShowNotice('网络不稳，系统自动重连中，操作可能会有延迟，请稍后。');
  },
};
