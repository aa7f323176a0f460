import { TimerUtil } from '#engine/utils/timerUtil';
import type { ResHeartMessage } from './loginMessages';

export class LoginModMgr {
  /** The server has answered the login: from then on every request may go out. */
  isLoginSuccess = false;
  private _serverTime = 0;
  private _checkBase = 0;
  private _checkSince = 0;

  /** The server's clock in ms; 0 until its first heartbeat. */
  GetServerTime(): number {
    return this._serverTime;
  }

  /** Goes out with every request; 0 until a heartbeat has set its base. */
  ServerTimeCheck(): number {
    return this._checkBase === 0 ? 0 : this._checkBase + Math.max(1, TimerUtil.GetTimer() - this._checkSince);
  }

  OnFrame(): void {
    if (this._serverTime > 0) this._serverTime += TimerUtil.GetGameTimer() - TimerUtil._lastTime;
  }

  RecvResHeartMessage(msg: ResHeartMessage): void {
    this._serverTime = msg.time * 1000;
    if (msg.time2 === 0) return;
    this._checkBase = msg.time2;
    this._checkSince = TimerUtil.GetTimer();
  }
}
