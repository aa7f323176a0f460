import { Q_timing } from '#game/data/bean/timedActivities';
import { Mgr } from '#game/main/mgr';
import { FirstSlotOn, SlotOn, type TimeSlot } from '#game/module/majorevents/timeSlots';

export const EventState = { RUNNING: 0, NEXT: 1, TODAY: 2, LATER: 3, OVER: 4, TOO_LOW: 5 } as const;

/** When something takes place next, and what that means today. */
export interface Schedule {
  data: Q_timing;
  slot: TimeSlot | undefined;
  state: number;
}

const day = 86_400_000;
const daysAhead = 14;

function NextSlot(row: Q_timing, now: number): { slot: TimeSlot; ahead: number } | undefined {
  const { openTime: opened, joinTime: merged } = Mgr.player.TotalOnlineTime ?? { openTime: 0, joinTime: 0 };
  for (let ahead = 0; ahead <= daysAhead; ahead++) {
    const date = now + ahead * day;
    const first = opened && FirstSlotOn(row.q_type, date, opened * 1000, merged * 1000);
    const slot = first === 'none' ? undefined : first || SlotOn(row, date);
    if (slot) return { slot, ahead };
  }
  return undefined;
}

function StateOf(row: Q_timing, slot: TimeSlot | undefined, ahead: number, now: number): number {
  if (Mgr.player.mainPlayer.attributeData.level < row.q_level) return EventState.TOO_LOW;
  if (!slot || ahead > 0) return EventState.LATER;
  if (now < slot.start) return EventState.TODAY;
  return now < slot.start + slot.length ? EventState.RUNNING : EventState.OVER;
}

/** All that has its hours: what one can join comes first. */
export function SchedulesOf(now: number): Schedule[] {
  const all = Q_timing.GetList().map((data): Schedule => {
    const next = NextSlot(data, now);
    return { data, slot: next?.slot, state: StateOf(data, next?.slot, next?.ahead ?? 1, now / 1000) };
  });
  const today = all.filter(({ state }) => state === EventState.TODAY);
  const [soonest] = today.sort((a, b) => a.slot!.start - b.slot!.start);
  if (soonest) soonest.state = EventState.NEXT;
  return all.sort((a, b) => a.state - b.state || a.data.q_order - b.data.q_order);
}
