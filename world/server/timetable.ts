import { Q_timing } from '../../src/game/data/bean/timedActivities.ts';
import {
  MajorEventInfo,
  ResSendChangeMajorEventInfoMessage,
  ResSendMajorEventsInfoMessage,
} from '../../src/game/module/majorevents/majoreventsMessages.ts';
import type { World } from './world.ts';

/** What an activity does to the world; its kind is that of the table. */
export interface Activity {
  begins?(): void;
  ends?(): void;
}

const status = { on: 1, over: 2 };
const second = 1000;
const beatsEach = 10;
const everyDay = -1;
const sunday = 7;

/** When a row's activity takes place on the day of a moment, in seconds since 1970; nothing on other days. */
function slotOf({ q_day, q_time }: Q_timing, date: number): { start: number; length: number } | undefined {
  const day = new Date(date);
  const days = (JSON.parse(q_day || '[]') as number[]).map(Number);
  if (!days.includes(everyDay) && !days.includes(day.getDay() || sunday)) return undefined;
  const [from, fromMinute, to, toMinute] = (q_time ?? '').split(/[:-]/).map(Number);
  const start = day.setHours(from, fromMinute, 0, 0) / second;
  return { start, length: ((to - from) * 60 + toMinute - fromMinute) * 60 };
}

/** What takes place at its hours. Only what a feature has taken on is announced; all of it can be started by hand. */
export class Timetable {
  private readonly activities = new Map<number, Activity>();
  private readonly running = new Map<number, MajorEventInfo>();
  /** The last hour of each row that has been kept, or called off. */
  private readonly kept = new Map<number, number>();
  private beats = 0;

  constructor(private readonly world: World) {
    world.beats.add(() => {
      if (this.beats++ % beatsEach === 0) this.look();
    });
    world.entered.add((player) => {
      if (this.running.size)
        player.send(new ResSendMajorEventsInfoMessage({ majoreventsinfo: [...this.running.values()] }));
    });
  }

  hold(type: number, activity: Activity = {}): void {
    this.activities.set(type, activity);
  }

  isOn(type: number): boolean {
    return this.running.has(type);
  }

  /** Begins now, for so many seconds; false for what nobody holds. */
  start(type: number, length: number, start = Math.floor(this.world.date / second)): boolean {
    const activity = this.activities.get(type);
    if (!activity || this.isOn(type)) return false;
    this.running.set(type, new MajorEventInfo({ type, startTime: start, endTime: length, status: status.on }));
    activity.begins?.();
    this.tell(this.running.get(type)!);
    return true;
  }

  end(type: number): void {
    const info = this.running.get(type);
    if (!info) return;
    this.running.delete(type);
    this.activities.get(type)!.ends?.();
    this.tell(new MajorEventInfo({ ...info, status: status.over }));
  }

  private tell(majoreventinfo: MajorEventInfo): void {
    for (const player of this.world.players.values())
      if (player.isIntroduced) player.send(new ResSendChangeMajorEventInfoMessage({ majoreventinfo }));
  }

  /** Begins what is due, and ends what is over. */
  look(): void {
    const { date } = this.world;
    const now = date / second;
    for (const { type, startTime, endTime } of [...this.running.values()])
      if (now >= startTime + endTime) this.end(type);
    for (const row of Q_timing.GetList()) {
      const slot = this.activities.has(row.q_type) && slotOf(row, date);
      if (!slot || now < slot.start || now >= slot.start + slot.length || this.kept.get(row.q_id) === slot.start)
        continue;
      this.kept.set(row.q_id, slot.start);
      this.start(row.q_type, slot.length, slot.start);
    }
  }
}
