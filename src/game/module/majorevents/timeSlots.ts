import { Q_system_activity, Q_timing } from '#game/data/bean/timedActivities';
import { ParseUtil } from '#game/utils/parseUtil';
import { TextUtil } from '#game/utils/textUtil';

/** The time of an event: `startSeconds` in seconds since 1970, `durationSeconds` in seconds. */
export interface TimeSlot {
  startSeconds: number;
  durationSeconds: number;
}

const everyDayCode = -1;
const sundayCode = 7;
const secondsPerDay = 86_400;
const secondsPerMinute = 60;

const MidnightOf = (dateMs: number) => new Date(dateMs).setHours(0, 0, 0, 0);

const SecondsAt = (dateMs: number, hour: number, minutes: number) =>
  new Date(dateMs).setHours(hour, minutes, 0, 0) / 1000;

/** Returns "每天" for an event of every day, otherwise its days of the week. */
export function WeekdaysText(text: string | null): string {
  const days = ParseUtil.ReadList<number | string>(text).map(Number);
  return `每${days.includes(everyDayCode) ? '天' : days.map(TextUtil.GetWeekStr).join('、')}`;
}

/** Returns the weekdays and hours of an event, by the weekly timetable. Hours of the same days share a line. */
export function WeeklyTimesText(type: number, separator = ' '): string {
  const hoursByDays = new Map<string, string[]>();
  for (const { q_type, q_day, q_time } of Q_timing.GetList()) {
    if (q_type !== type || !q_time) continue;
    const days = WeekdaysText(q_day);
    hoursByDays.set(days, [...(hoursByDays.get(days) ?? []), q_time]);
  }
  return [...hoursByDays].map(([days, hours]) => `${days}${separator}${hours.join('   ')}`).join('\n');
}

/**
 * Returns the event's time on a day, by the weekly timetable; undefined if there is none. It may end after
 * midnight.
 */
export function WeeklySlotOn({ q_day, q_time }: Q_timing, dateMs: number): TimeSlot | undefined {
  const days = ParseUtil.ReadList<number | string>(q_day).map(Number);
  const today = new Date(dateMs).getDay() || sundayCode;
  if (!days.some((day) => day === everyDayCode || (day || sundayCode) === today)) return undefined;
  const hours = /(\d+):(\d+)-(\d+):(\d+)/.exec(q_time ?? '');
  if (!hours) return undefined;
  const [from, fromMinute, to, toMinute] = hours.slice(1).map(Number);
  const durationSeconds = ((to - from) * 60 + toMinute - fromMinute) * secondsPerMinute;
  return {
    startSeconds: SecondsAt(dateMs, from, fromMinute),
    durationSeconds: durationSeconds < 0 ? durationSeconds + secondsPerDay : durationSeconds,
  };
}

/**
 * In its first days a server has other times for some events. Returns the next of them, and in how many days it is;
 * undefined if the weekly timetable holds. For some events these days begin again when servers are merged.
 */
export function NextNewServerSlot(
  type: number,
  dateMs: number,
  openedMs: number,
  mergedMs: number,
): { slot: TimeSlot; daysAhead: number } | undefined {
  const row = Q_system_activity.Get(type);
  const countedFrom = row?.q_isjoinday ? Math.max(openedMs, mergedMs) : openedMs;
  const startTimes = ParseUtil.ReadList<[day: number, hour: number, minute: number]>(row?.q_open_days);
  const today = Math.round((MidnightOf(dateMs) - MidnightOf(countedFrom)) / 1000 / secondsPerDay) + 1;
  const [next] = startTimes.filter(([day]) => day >= today).sort(([a], [b]) => a - b);
  // Until the client knows when the server opened, the weekly timetable holds.
  if (!next || !openedMs) return undefined;
  const [day, hour, minutes] = next;
  const daysAhead = day - today;
  const startSeconds = SecondsAt(dateMs + daysAhead * secondsPerDay * 1000, hour, minutes);
  return { slot: { startSeconds, durationSeconds: row!.q_time_limit }, daysAhead };
}

/** Returns the event's time on a day. */
export function SlotOnDay(row: Q_timing, dateMs: number, openedMs: number, mergedMs = 0): TimeSlot | undefined {
  const next = NextNewServerSlot(row.q_type, dateMs, openedMs, mergedMs);
  if (!next) return WeeklySlotOn(row, dateMs);
  return next.daysAhead ? undefined : next.slot;
}
