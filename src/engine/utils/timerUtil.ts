import { Fq } from '#engine/tool/fq';
import { Profiler } from '#engine/tool/profiler';
import { ErrorText, ToolBase } from '#engine/tool/toolBase';
import { log } from '#platform/log';
import { TimeTaskMgr } from './timeTaskMgr';

const endlessRepeat = 0xffffffff;

/** One running timer, linked to its neighbours in order of creation. */
export interface Timer {
  callback: (this: any) => unknown;
  target: unknown;
  interval: number;
  _interval: number;
  repeat: number;
  delay: number;
  __mark_del: boolean;
  __key: number;
  __last: Timer | null;
  __next: Timer | null;
}

/** Timers in the order of their creation. They may be removed while the list is walked. */
class TimerList {
  first: Timer | null = null;
  last: Timer | null = null;

  Append(timer: Timer): void {
    timer.__last = this.last;
    if (this.last) this.last.__next = timer;
    else this.first = timer;
    this.last = timer;
  }

  /** Takes over the other list as a whole. */
  AppendList(other: TimerList): void {
    if (!other.first) return;
    other.first.__last = this.last;
    if (this.last) this.last.__next = other.first;
    else this.first = other.first;
    this.last = other.last;
    other.first = other.last = null;
  }

  /** Also clears the timer's links: otherwise a reference to it would keep all later timers in memory. */
  Unlink(timer: Timer): void {
    if (timer.__last) timer.__last.__next = timer.__next;
    else this.first = timer.__next;
    if (timer.__next) timer.__next.__last = timer.__last;
    else this.last = timer.__last;
    timer.__last = timer.__next = null;
  }

  Find(key: number): Timer | null {
    let timer = this.first;
    while (timer && timer.__key !== key) timer = timer.__next;
    return timer;
  }
}

/** Whether the target has been destroyed. Its timers end then. */
const IsDestroyed = (target: unknown): boolean =>
  (target as { destroyed?: boolean } | null | undefined)?.destroyed === true;

const runningTimers = new TimerList();
const newTimers = new TimerList();
/** When `BlockTime` last returned false, by its id. */
const lastPassTimes = new Map<string, number>();

/** Timers that run with the frames, in the order of their creation. Each is called at most once a frame. */
export const TimerUtil = {
  _keyIndex: 1,
  _lengthOfListener: 0,
  _nowTime: 0,
  /** When the previous frame began. */
  _lastTime: 0,

  Init(): void {
    TimerUtil._nowTime = TimerUtil._lastTime = TimerUtil.GetTimer();
  },

  /** Calls back every `interval` seconds, `repeat` times or until the callback returns true. Returns a key. */
  TimeUpdate<T>(
    callback: (this: T) => unknown,
    target?: T,
    interval = 0,
    repeat: number | null = endlessRepeat,
    delay = 0,
  ): number {
    if (typeof callback !== 'function') {
      ToolBase.LogError('TimerUtils.TimeUpdate callback 不是的方法');
      return undefined as unknown as number;
    }
    const timer: Timer = {
      callback,
      target,
      interval,
      _interval: interval,
      repeat: repeat ?? endlessRepeat,
      delay,
      __mark_del: false,
      __key: TimerUtil._keyIndex++,
      __last: null,
      __next: null,
    };
    newTimers.Append(timer);
    TimerUtil._lengthOfListener++;
    return timer.__key;
  },

  /** Calls back every second with the seconds left. After a pause of the page, one call stands for all missed ones. */
  CountDown<T>(callback: (this: T, left: number) => unknown, target: T, seconds: number): number {
    const end = TimerUtil.GetTimer() + 1000 * seconds;
    let left = seconds;
    const Tick = () => {
      left = Math.min(left - 1, Math.ceil((end - TimerUtil.GetTimer()) / 1000));
      return callback.call(target, left);
    };
    return TimerUtil.TimeUpdate(Tick, target, 1);
  },

  ClearTimeUpdate(keyIndex: number | null | undefined, _target?: unknown): void {
    if (keyIndex == null) return;
    const timer = newTimers.Find(keyIndex) ?? runningTimers.Find(keyIndex);
    if (timer) timer.__mark_del = true;
  },

  /** Calls back once after `delay` milliseconds, with the further arguments. */
  SetTimeout<T, A extends unknown[]>(
    target: T,
    callback: (this: T, ...parameters: A) => unknown,
    delay = 0,
    ...parameters: A
  ): number {
    if (delay < 50 && delay !== 0)
      log(
        '************************ The delay param is too small, please sure that delay unit is ms. ********************',
      );
    const call = Object.assign(() => void callback.apply(target, parameters), { original: callback });
    return TimerUtil.TimeUpdate(call, target, 0, 0, delay / 1000);
  },

  ClearTimeout(timeId: number | null | undefined): void {
    if (timeId != null && timeId >= 0) TimerUtil.ClearTimeUpdate(timeId);
  },

  NextFrame<T>(callback: (this: T) => unknown, target?: T): void {
    TimerUtil.TimeUpdate(callback, target, 0, 0);
  },

  /** True if less than `time` milliseconds have passed since the last call for this id that returned false. */
  BlockTime(id: string, time: number): boolean {
    const now = TimerUtil.GetTimer();
    const last = lastPassTimes.get(id);
    if (last !== undefined && Math.abs(now - last) <= time) return true;
    lastPassTimes.set(id, now);
    return false;
  },

  GetTimer: (): number => ToolBase.GetTimer(),

  /** When this frame began: the same value during the whole frame. */
  GetGameTimer: (): number => TimerUtil._nowTime,

  OnFrame(dt: number): void {
    TimerUtil._lastTime = TimerUtil._nowTime;
    TimerUtil._nowTime = TimerUtil.GetTimer();
    runningTimers.AppendList(newTimers);
    // Timers are only removed here, and new ones go to `newTimers`, so `next` stays valid during a callback.
    for (let timer = runningTimers.first, next: Timer | null; timer; timer = next) {
      next = timer.__next;
      if (timer.__mark_del || IsDestroyed(timer.target)) TimerUtil._RemoveTimer(timer);
      else if ((timer.delay -= dt) <= 0 && (timer._interval -= dt) <= 0) TimerUtil._CallTimer(timer);
    }
    TimeTaskMgr.OnFrame();
  },

  _RemoveTimer(timer: Timer): void {
    runningTimers.Unlink(timer);
    TimerUtil._lengthOfListener--;
  },

  _CallTimer(timer: Timer): void {
    const hasRepeatCount = timer.repeat !== endlessRepeat;
    if (hasRepeatCount) Profiler.LogTimeout();
    try {
      if (timer.callback.call(timer.target) === true) timer.__mark_del = true;
    } catch (error) {
      Fq.Error(ErrorText('TimerUtil OnFrame error:', error));
    }
    if (hasRepeatCount && --timer.repeat <= 0) {
      TimerUtil._RemoveTimer(timer);
      Profiler.LogTimeout(timer, true);
    } else timer._interval = timer.interval;
  },
};
