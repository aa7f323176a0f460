import type { Q_timing } from '#game/data/bean/timedActivities';
import { Mgr } from '#game/main/mgr';
import { HourOn, type TimeSlot } from './timeSlots';

const day = 86_400_000;
const daysAhead = 14;

/** When the world holds it today and on the days after: a server's first days have hours of their own. */
export function* SlotsFrom(row: Q_timing, now: number): Generator<{ slot: TimeSlot; ahead: number }, undefined> {
  const { openTime: opened, joinTime: merged } = Mgr.player.TotalOnlineTime ?? { openTime: 0, joinTime: 0 };
  for (let ahead = 0; ahead <= daysAhead; ahead++) {
    const slot = HourOn(row, now + ahead * day, opened * 1000, merged * 1000);
    if (slot) yield { slot, ahead };
  }
}
