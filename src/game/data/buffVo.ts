import type { Long } from '#engine/net/long';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_buff } from '#game/data/bean/buffs';
import type { BuffInfo } from '#game/module/buff/buffMessages';

/** A buff from the server, with the time at which it ends. */
export class BuffVo {
  private readonly _endTime: number;

  constructor(readonly info: BuffInfo) {
    this._endTime = info.remainTime === -1 ? -1 : TimerUtil.GetTimer() + info.remainTime * 1000;
  }

  /** In milliseconds since 1970 on this device's clock; -1 if it never ends. */
  EndTime(): number {
    return this._endTime;
  }

  Sid(): Long {
    return this.info.buffId;
  }

  ModelId(): number {
    return this.info.buffModelId;
  }

  Model(): Q_buff | null {
    return Q_buff.Get(this.info.buffModelId) ?? null;
  }

  Value(): number {
    return this.info.value;
  }

  Percent(): number {
    return this.info.percent;
  }

  Overlay(): number {
    return this.info.overlay;
  }

  ToTalSec(): number {
    return this.info.totalTime;
  }

  BuffName(): string {
    const row = this.Model();
    return row ? (row.q_buff_name ?? '') : '未知buff';
  }

  RemainSec(): number {
    return this._endTime === -1 ? -1 : Math.max(0, (this._endTime - TimerUtil.GetTimer()) / 1000);
  }

  /** Where its icon is shown: 0 nowhere, 1 under the portrait, 2 in the middle of the screen. */
  ShowPosType(): number {
    return this.Model()?.q_show_type ?? 0;
  }
}
