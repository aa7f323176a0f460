import { Q_timing } from '../../src/game/data/bean/timedActivities.ts';
import { EnumZoneActiveType as kinds } from '../../src/game/module/majorevents/enumZoneActiveType.ts';
import {
  MajorEventInfo,
  ResSendChangeMajorEventInfoMessage,
  ResSendMajorEventsInfoMessage,
} from '../../src/game/module/majorevents/majoreventsMessages.ts';
import { HourOn, type TimeSlot } from '../../src/game/module/majorevents/timeSlots.ts';
import { EnumZoneType } from '../../src/game/module/zone/enumZoneType.ts';
import { dayOf, shared } from './kept.ts';
import { maxUndetectedMs } from './messageServer.ts';
import type { Player } from './player.ts';
import type { World } from './world.ts';

/** What happens when an activity begins and ends. */
export interface Activity {
  begins?(): void;
  ends?(): void;
}

/** Saved: what is on, and the last start of each type, so that none takes place twice. */
const diary = shared('timetable', () => ({
  /** All activities so far: it numbers them. */
  count: 0,
  going: [] as { type: number; start: number; length: number; number: number }[],
  kept: {} as Record<number, number>,
}));

const status = { waiting: 0, on: 1, over: 2 };
const second = 1000;
/** How far a client's clock may be behind. */
const clockSlackSeconds = 5;
const ticksPerCheck = 10;

/** The scheduled activities. They only take place if a feature holds them; each can also be started by hand. */
export class Timetable {
  private readonly activities = new Map<number, Activity>();
  private readonly running = new Map<number, MajorEventInfo>();
  private readonly numbers = new Map<number, number>();
  /** The activities that a role knew of when it left. */
  private readonly known = new Map<number, number[]>();
  /** When each kind ended last, in milliseconds of the world's clock. */
  private readonly ended = new Map<number, number>();
  /** The end of an activity, which a player is told after leaving a dungeon. */
  private readonly delayed = new Map<Player, MajorEventInfo>();
  private ticks = 0;
  /** Cache of today's hours. They also depend on when the server was first opened. */
  private today = { day: -1, opened: 0, slots: [] as (TimeSlot & { type: number })[] };

  constructor(private readonly world: World) {
    world.ticks.add(() => {
      if (this.ticks++ % ticksPerCheck === 0) this.look();
    });
    world.entered.add((player) => this.tellAtLogin(player));
    world.left.add((player) => {
      this.delayed.delete(player);
      const lately = [...this.ended].filter(([, at]) => world.now - at < maxUndetectedMs).map(([type]) => type);
      this.known.set(player.role!.id, [...this.running.keys(), ...lately]);
    });
    world.arrived.add((player) => {
      const info = this.delayed.get(player);
      if (!info || this.isElsewhere(player)) return;
      this.delayed.delete(player);
      player.send(new ResSendChangeMajorEventInfoMessage({ majoreventinfo: info }));
    });
  }

  hold(type: number, activity: Activity = {}): void {
    this.activities.set(type, activity);
  }

  isOn(type: number): boolean {
    return this.running.has(type);
  }

  /** Seconds until it ends; 0 while it isn't on. */
  leftOf(type: number): number {
    const info = this.running.get(type);
    return info ? Math.max(0, info.startTime + info.endTime - Math.floor(this.world.date / second)) : 0;
  }

  /** The number of the current activity of a type, different each time; 0 while none is on. */
  numberOf(type: number): number {
    return this.numbers.get(type) ?? 0;
  }

  /** Starts one now, for `length` seconds. False if no feature holds it, or if it is on already. */
  start(type: number, length: number, start = Math.floor(this.world.date / second)): boolean {
    if (!this.activities.has(type) || this.isOn(type)) return false;
    const own = diary(this.world);
    own.count++;
    own.going.push({ type, start, length, number: own.count });
    return this.begin(type, length, start, own.count);
  }

  /** After a restart, activities go on. Those whose time is over end now, so that everybody gets what was earned. */
  resume(): void {
    const own = diary(this.world);
    own.going = own.going.filter(({ type, length, start, number }) => this.begin(type, length, start, number));
    this.look();
  }

  private begin(type: number, length: number, start: number, number: number): boolean {
    const activity = this.activities.get(type);
    if (!activity) return false;
    this.numbers.set(type, number);
    this.running.set(type, new MajorEventInfo({ type, startTime: start, endTime: length, status: status.on }));
    activity.begins?.();
    this.tell(this.running.get(type)!);
    return true;
  }

  end(type: number): void {
    const info = this.running.get(type);
    if (!info) return;
    this.running.delete(type);
    this.numbers.delete(type);
    this.ended.set(type, this.world.now);
    const own = diary(this.world);
    own.going = own.going.filter((one) => one.type !== type);
    this.activities.get(type)!.ends?.();
    // Clients calculate from the hours whether it is on, so these must be over, also for a slow clock.
    const lasted = Math.floor(this.world.date / second) - info.startTime - clockSlackSeconds;
    const endTime = Math.max(0, Math.min(info.endTime, lasted));
    this.tell(new MajorEventInfo({ ...info, endTime, status: status.over }));
  }

  private tellAtLogin(player: Player): void {
    const { id } = player.role!;
    const missed = (this.known.get(id) ?? []).filter((type) => !this.isOn(type));
    this.known.delete(id);
    if (this.running.size)
      player.send(new ResSendMajorEventsInfoMessage({ majoreventsinfo: [...this.running.values()] }));
    // The client may still believe that these are on. It only announces the end of escorts.
    for (const type of missed) {
      const isHeard = type === kinds.TYPE_HUSONG;
      const info = { type, startTime: 0, endTime: 0, status: isHeard ? status.over : status.waiting };
      player.send(new ResSendChangeMajorEventInfoMessage({ majoreventinfo: new MajorEventInfo(info) }));
    }
  }

  private tell(majoreventinfo: MajorEventInfo): void {
    const { type, status: state } = majoreventinfo;
    for (const player of this.world.players.values()) {
      if (!player.isInGame) continue;
      // At the end of the quiz, clients leave whatever dungeon they are in.
      if (type === kinds.TYPE_GUILD && state === status.over && this.isElsewhere(player))
        this.delayed.set(player, majoreventinfo);
      else player.send(new ResSendChangeMajorEventInfoMessage({ majoreventinfo }));
    }
  }

  /** True in a dungeon other than the guild's. */
  private isElsewhere(player: Player): boolean {
    const run = this.world.runs.of(player.role!);
    return !!run && run.zone.q_zone_type !== EnumZoneType.TYPE_GUILDBOSS;
  }

  private slotsOn(date: number): (TimeSlot & { type: number })[] {
    const { opened } = this.world;
    const day = dayOf(date);
    if (day !== this.today.day || opened !== this.today.opened) {
      const slots = Q_timing.GetList().flatMap((row) => {
        const slot = HourOn(row, date, opened);
        return slot ? [{ ...slot, type: row.q_type }] : [];
      });
      this.today = { day, opened, slots };
    }
    return this.today.slots;
  }

  /** Starts what is due, and ends what is over. */
  look(): void {
    const { date } = this.world;
    const now = date / second;
    for (const { type, startTime, endTime } of [...this.running.values()])
      if (now >= startTime + endTime) this.end(type);
    const { kept } = diary(this.world);
    for (const { type, start, length } of this.slotsOn(date)) {
      if (!this.activities.has(type) || now < start || now >= start + length || kept[type] === start) continue;
      kept[type] = start;
      this.start(type, length, start);
    }
  }
}
