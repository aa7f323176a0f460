import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';

/** Larger numbers of seconds are moments since 1970, smaller ones the time until then. */
const maxCountdownSeconds = 1_000_000_000;
const units = ['天', '时', '分', '秒'];

const fields: [letters: RegExp, value: (date: Date) => number][] = [
  [/M+/, (date) => date.getMonth() + 1],
  [/d+/, (date) => date.getDate()],
  [/h+/, (date) => date.getHours()],
  [/m+/, (date) => date.getMinutes()],
  [/s+/, (date) => date.getSeconds()],
  [/q+/, (date) => Math.floor(date.getMonth() / 3) + 1],
  [/S/, (date) => date.getMilliseconds()],
];

const TwoDigits = (value: number) => String(value).padStart(2, '0');

/** Durations and dates as players read them. Moments are seconds since 1970, dates are local. */
export const TimeUtil = {
  /** How far a moment lies ahead on the server's clock; 0 or less when it has come. */
  GetDeltaSecondsAtServerNow: (seconds: number): number => seconds - Math.floor(Mgr.login.GetServerTime() / 1000),

  /** Returns the moment for a time that some servers send as such, and others as the seconds left until then. */
  ToMoment: (seconds: number): number =>
    seconds <= 0 || seconds > maxCountdownSeconds ? seconds : Mgr.login.GetServerTime() / 1000 + seconds,

  /** 3900 becomes 1时5分0秒. */
  SecondToDHMS(seconds: number): string {
    const parts = TimeUtil.SecondToDHMS3(seconds);
    return parts.map((part, i) => part + units[units.length - parts.length + i]).join('');
  },

  /** HH:MM:SS, the hours as many as there are. */
  SecondToDHMS2(seconds: number): string {
    const [days, hours, ...rest] = TimeUtil.SecondToDHMS4(seconds);
    return [days * 24 + hours, ...rest].map(TwoDigits).join(':');
  },

  /** As `SecondToDHMS4`, from the first unit that isn't 0. */
  SecondToDHMS3(seconds: number): number[] {
    const parts = TimeUtil.SecondToDHMS4(seconds);
    const firstIndex = parts.findIndex((part) => part > 0);
    return parts.slice(firstIndex < 0 ? 3 : firstIndex);
  },

  /** Days, hours, minutes and seconds; what has run out is 0. */
  SecondToDHMS4(seconds: number): number[] {
    const wholeSeconds = Math.max(0, Math.floor(seconds));
    return [
      Math.floor(wholeSeconds / 86400),
      Math.floor(wholeSeconds / 3600) % 24,
      Math.floor(wholeSeconds / 60) % 60,
      wholeSeconds % 60,
    ];
  },

  GetTimeStr: (seconds: number): string => TimeUtil.GetDateStr(seconds, 'yyyy年MM月dd日hh:mm:ss'),

  GetTimeStrForword: (seconds: number): string => TimeUtil.GetDateStr(seconds, 'yyyy年MM月dd日'),

  /** 5-6  9:5, of the present moment where none is given. */
  GetCurrentData: (seconds?: number): string => TimeUtil.GetDateStr(seconds || TimerUtil.GetTimer() / 1000, 'M-d  h:m'),

  /** Each letter's first run becomes its number, a longer run in two digits. */
  GetDateStr(seconds: number, pattern = 'yyyy年MM月dd日 hh:mm:ss'): string {
    const date = new Date(seconds * 1000);
    let text = pattern.replace(/y{1,4}/, (run) => String(date.getFullYear()).slice(-run.length));
    for (const [letters, Value] of fields)
      text = text.replace(letters, (run) => (run.length > 1 ? TwoDigits(Value(date)) : String(Value(date))));
    return text;
  },
};
