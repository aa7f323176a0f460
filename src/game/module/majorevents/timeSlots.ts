import { Q_system_activity, type Q_timing } from '#game/data/bean/timedActivities';

/** The time of an event: `start` in seconds since 1970, `length` in seconds. */
export interface TimeSlot {
  start: number;
  length: number;
}

const everyDay = -1;
const sunday = 7;
const daySeconds = 86_400;
const minuteSeconds = 60;

const MidnightOf = (date: number) => new Date(date).setHours(0, 0, 0, 0);

const SecondsAt = (date: number, hour: number, minutes: number) => new Date(date).setHours(hour, minutes, 0, 0) / 1000;

/**
 * The event's time on the day of `date`, by the weekly timetable; undefined if there is none. It may end after
 * midnight.
 */
export function WeeklySlotOn({ q_day, q_time }: Q_timing, date: number): TimeSlot | undefined {
  const days = (JSON.parse(q_day || '[]') as (number | string)[]).map(Number);
  const today = new Date(date).getDay() || sunday;
  if (!days.some((day) => day === everyDay || (day || sunday) === today)) return undefined;
  const [from, fromMinute, to, toMinute] = (q_time ?? '').split(/[:-]/).map(Number);
  const length = ((to - from) * 60 + toMinute - fromMinute) * minuteSeconds;
  return { start: SecondsAt(date, from, fromMinute), length: length < 0 ? length + daySeconds : length };
}

/**
 * In its first days a server has other times for some events. 'none': such days aren't over, but the event isn't on
 * this day. Undefined: the weekly timetable holds. For some events these days begin again when servers are merged.
 */
export function NewServerSlotOn(type: number, date: number, opened: number, merged = 0): TimeSlot | 'none' | undefined {
  const row = Q_system_activity.Get(type);
  const countedFrom = row?.q_isjoinday ? Math.max(opened, merged) : opened;
  const starts = JSON.parse(row?.q_open_days || '[]') as [day: number, hour: number, minute: number][];
  const today = Math.round((MidnightOf(date) - MidnightOf(countedFrom)) / 1000 / daySeconds) + 1;
  const [next] = starts.filter(([day]) => day >= today).sort(([a], [b]) => a - b);
  if (!next) return undefined;
  const [day, hour, minutes] = next;
  return day === today ? { start: SecondsAt(date, hour, minutes), length: row!.q_time_limit } : 'none';
}

/** The event's time on the day of `date`. Until the client knows when the server opened, the weekly timetable holds. */
export function SlotOnDay(row: Q_timing, date: number, opened: number, merged = 0): TimeSlot | undefined {
  const first = opened ? NewServerSlotOn(row.q_type, date, opened, merged) : undefined;
  return first === 'none' ? undefined : (first ?? WeeklySlotOn(row, date));
}
