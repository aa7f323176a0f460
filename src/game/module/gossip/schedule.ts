import { Q_timing } from '#game/data/bean/timedActivities';
import { Mgr } from '#game/main/mgr';
import { EnumZoneActiveType } from '#game/module/majorevents/enumZoneActiveType';
import type { MajorEventInfo } from '#game/module/majorevents/majoreventsMessages';
import { SlotsFrom } from '#game/module/majorevents/nextSlot';
import { SlotOn, type TimeSlot } from '#game/module/majorevents/timeSlots';

export const EventState = { RUNNING: 0, NEXT: 1, TODAY: 2, LATER: 3, OVER: 4, TOO_LOW: 5 } as const;

/** In seconds: by a clock that is ahead of the world's it is on before the world begins it. */
const slow = 10;

/** When something takes place next, and what that means today. */
export interface Schedule {
  data: Q_timing;
  slot: TimeSlot | undefined;
  state: number;
}

/** What the world has said of it: not everything ends by the clock, or begins by it. */
function LastWordOn(row: Q_timing, now: number): MajorEventInfo | undefined {
  const said = Mgr.majorevents.GetActivityInfoByType(row.q_type);
  if (!said) return undefined;
  const hours = Q_timing.GetList().filter(({ q_type }) => q_type === row.q_type);
  return row === (hours.find((one) => SlotOn(one, now)?.start === said.startTime) ?? hours[0]) ? said : undefined;
}

/** The hour isn't over for others, but the guild's own beast has fallen: nothing waits there. */
const IsDone = (type: number): boolean => type === EnumZoneActiveType.TYPE_GUILDBOSS && Mgr.guild.isBossKilled;

function ScheduleOf(data: Q_timing, now: number): Schedule {
  const said = LastWordOn(data, now);
  const isOn = !!said && Mgr.majorevents.IsOn(data.q_type) && !IsDone(data.q_type);
  const next = isOn
    ? { slot: { start: said.startTime, length: said.endTime }, ahead: 0 }
    : SlotsFrom(data, now).next().value;
  const slot = next?.slot;
  const StateOf = (): number => {
    if (Mgr.player.mainPlayer.attributeData.level < data.q_level) return EventState.TOO_LOW;
    if (isOn) return EventState.RUNNING;
    if (!slot || next.ahead > 0) return EventState.LATER;
    const since = now / 1000 - slot.start;
    if (since < 0) return EventState.TODAY;
    // Whoever comes in later is told only of what is on: it has ended early.
    return since < Math.min(slot.length, slow) && said?.startTime !== slot.start ? EventState.RUNNING : EventState.OVER;
  };
  return { data, slot, state: StateOf() };
}

/** All that has its hours: what one can join comes first. */
export function SchedulesOf(now: number): Schedule[] {
  const all = Q_timing.GetList().map((data) => ScheduleOf(data, now));
  const today = all.filter(({ state }) => state === EventState.TODAY);
  const [soonest] = today.sort((a, b) => a.slot!.start - b.slot!.start);
  if (soonest) soonest.state = EventState.NEXT;
  return all.sort((a, b) => a.state - b.state || a.data.q_order - b.data.q_order);
}
