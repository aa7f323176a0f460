import type { Q_timing } from '#game/data/bean/timedActivities';
import { Mgr } from '#game/main/mgr';
import { NextNewServerSlot, SlotOnDay, type TimeSlot } from './timeSlots';

const dayMs = 86_400_000;
const maxDaysAhead = 14;

/** When the event takes place today and on the following days; `daysAhead` is the number of days from now. */
export function* UpcomingSlots(
  row: Q_timing,
  now: number,
): Generator<{ slot: TimeSlot; daysAhead: number }, undefined> {
  const { openTime, joinTime } = Mgr.player.TotalOnlineTime ?? { openTime: 0, joinTime: 0 };
  const [openedMs, mergedMs] = [openTime * 1000, joinTime * 1000];
  for (let daysAhead = 0; daysAhead <= maxDaysAhead; daysAhead++) {
    const slot = SlotOnDay(row, now + daysAhead * dayMs, openedMs, mergedMs);
    if (slot) yield { slot, daysAhead };
  }
  const next = NextNewServerSlot(row.q_type, now, openedMs, mergedMs);
  if (next && next.daysAhead > maxDaysAhead) yield next;
}
