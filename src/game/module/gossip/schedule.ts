import { Q_timing } from '#game/data/bean/timedActivities';
import { Mgr } from '#game/main/mgr';
import type { MajorEventInfo } from '#game/module/majorevents/majoreventsMessages';
import { UpcomingSlots } from '#game/module/majorevents/nextSlot';
import { type TimeSlot, WeeklySlotOn } from '#game/module/majorevents/timeSlots';

export const EventState = { RUNNING: 0, NEXT: 1, TODAY: 2, LATER: 3, OVER: 4, TOO_LOW: 5 } as const;

/** A timed event with its current or next hours. */
export interface Schedule {
  data: Q_timing;
  slot: TimeSlot | undefined;
  state: number;
}

/** Two starts in the same minute are the same: a server may begin an event some seconds late. */
const MinuteOf = (seconds = Number.NaN): number => Math.floor(seconds / 60);

/** The server's last announcement of the event in that row, if there is one. Events may also begin and end by hand. */
function LastAnnouncementOf(row: Q_timing, nowMs: number): MajorEventInfo | undefined {
  const announcement = Mgr.majorevents.GetActivityInfoByType(row.q_type);
  if (!announcement) return undefined;
  const rows = Q_timing.GetList().filter(({ q_type }) => q_type === row.q_type);
  const startMinute = MinuteOf(announcement.startTime);
  return row === (rows.find((one) => MinuteOf(WeeklySlotOn(one, nowMs)?.startSeconds) === startMinute) ?? rows[0])
    ? announcement
    : undefined;
}

function ScheduleOf(data: Q_timing, nowMs: number): Schedule {
  const announcement = LastAnnouncementOf(data, nowMs);
  const isRunning =
    !!announcement && Mgr.majorevents.IsOn(data.q_type) && nowMs / 1000 < Mgr.majorevents.EndOf(announcement);
  const next = isRunning
    ? { slot: { startSeconds: announcement.startTime, durationSeconds: announcement.endTime }, daysAhead: 0 }
    : UpcomingSlots(data, nowMs).next().value;
  const slot = next?.slot;
  const StateOf = (): number => {
    if (Mgr.player.mainPlayer.attributeData.level < data.q_level) return EventState.TOO_LOW;
    if (isRunning) return EventState.RUNNING;
    if (!slot || next.daysAhead > 0) return EventState.LATER;
    const secondsSinceStart = nowMs / 1000 - slot.startSeconds;
    if (secondsSinceStart < 0) return EventState.TODAY;
    // The server has announced its end.
    const hasEndedEarly = MinuteOf(announcement?.startTime) === MinuteOf(slot.startSeconds);
    return secondsSinceStart < slot.durationSeconds && !hasEndedEarly ? EventState.RUNNING : EventState.OVER;
  };
  return { data, slot, state: StateOf() };
}

/** Schedules of all timed events: those that the player can join come first. */
export function SchedulesOf(nowMs: number): Schedule[] {
  const schedules = Q_timing.GetList().map((data) => ScheduleOf(data, nowMs));
  const todaysSchedules = schedules.filter(({ state }) => state === EventState.TODAY);
  const [soonest] = todaysSchedules.sort((a, b) => a.slot!.startSeconds - b.slot!.startSeconds);
  if (soonest) soonest.state = EventState.NEXT;
  return schedules.sort((a, b) => a.state - b.state || a.data.q_order - b.data.q_order);
}
