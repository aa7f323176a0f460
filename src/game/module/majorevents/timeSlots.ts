import { Q_system_activity, type Q_timing } from '#game/data/bean/timedActivities';

/** When something takes place, in seconds since 1970. */
export interface TimeSlot {
  start: number;
  length: number;
}

const everyDay = -1;
const sunday = 7;
const [dayLength, minute] = [86_400, 60];

const MidnightOf = (date: number) => new Date(date).setHours(0, 0, 0, 0);

const At = (date: number, hour: number, minutes: number) => new Date(date).setHours(hour, minutes, 0, 0) / 1000;

/** The day by a row of the timetable, if it is one of its days. A slot may end after midnight. */
export function SlotOn({ q_day, q_time }: Q_timing, date: number): TimeSlot | undefined {
  const days = (JSON.parse(q_day || '[]') as (number | string)[]).map(Number);
  const today = new Date(date).getDay() || sunday;
  if (!days.some((day) => day === everyDay || (day || sunday) === today)) return undefined;
  const [from, fromMinute, to, toMinute] = (q_time ?? '').split(/[:-]/).map(Number);
  const length = ((to - from) * 60 + toMinute - fromMinute) * minute;
  return { start: At(date, from, fromMinute), length: length < 0 ? length + dayLength : length };
}

/**
 * In its first days a server has its own hours for some kinds: they hold until the last of them is past. Nothing means
 * that the week's hours hold. For some it begins anew when it is merged with others.
 */
export function FirstSlotOn(type: number, date: number, opened: number, merged = 0): TimeSlot | 'none' | undefined {
  const row = Q_system_activity.Get(type);
  const begun = row?.q_isjoinday ? Math.max(opened, merged) : opened;
  const starts = JSON.parse(row?.q_open_days || '[]') as [day: number, hour: number, minute: number][];
  const today = Math.round((MidnightOf(date) - MidnightOf(begun)) / 1000 / dayLength) + 1;
  const [next] = starts.filter(([day]) => day >= today).sort(([a], [b]) => a - b);
  if (!next) return undefined;
  const [day, hour, minutes] = next;
  return day === today ? { start: At(date, hour, minutes), length: row!.q_time_limit } : 'none';
}

/** When the world begins it on the day of a moment; before one knows when the server was opened, the week's hours hold. */
export function HourOn(row: Q_timing, date: number, opened: number, merged = 0): TimeSlot | undefined {
  const first = opened ? FirstSlotOn(row.q_type, date, opened, merged) : undefined;
  return first === 'none' ? undefined : (first ?? SlotOn(row, date));
}
