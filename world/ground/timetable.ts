import { Q_timing } from '../../src/game/data/bean/timedActivities.ts';
import { EnumZoneActiveType as kinds } from '../../src/game/module/majorevents/enumZoneActiveType.ts';
import {
  MajorEventInfo,
  ResSendChangeMajorEventInfoMessage,
  ResSendMajorEventsInfoMessage,
} from '../../src/game/module/majorevents/majoreventsMessages.ts';
import { SlotOnDay, type TimeSlot } from '../../src/game/module/majorevents/timeSlots.ts';
import { EnumZoneType } from '../../src/game/module/zone/enumZoneType.ts';
import { dayOf, shared } from './kept.ts';
import { maxUndetectedMs } from './messageServer.ts';
import type { Player } from './player.ts';
import type { World } from './world.ts';

/** What a feature does when its timed event begins and ends. */
export interface TimedEvent {
  onBegin?(): void;
  onEnd?(): void;
}

/** Saved: what is on, and the last start of each type, so that none takes place twice. */
const savedTimetable = shared('timetable', () => ({
  /** How many events have begun so far: it numbers them. */
  count: 0,
  going: [] as { type: number; start: number; length: number; number: number }[],
  kept: {} as Record<number, number>,
}));

const eventStatus = { waiting: 0, on: 1, over: 2 };
const secondMs = 1000;
/** How far a client's clock may be behind. */
const clockSlackSeconds = 5;
const ticksPerCheck = 10;

/** The timed events. They only take place if a feature has registered them; each can also be started by hand. */
export class Timetable {
  private readonly registeredEvents = new Map<number, TimedEvent>();
  private readonly runningEvents = new Map<number, MajorEventInfo>();
  private readonly runNumbers = new Map<number, number>();
  /** The events that a role knew of when it left. */
  private readonly knownAtLogout = new Map<number, number[]>();
  /** When each kind ended last, in milliseconds of the world's clock. */
  private readonly lastEndAt = new Map<number, number>();
  /** The end of an event, which a player is told after leaving a dungeon. */
  private readonly delayedEnds = new Map<Player, MajorEventInfo>();
  private ticks = 0;
  /** Cache of today's hours. They also depend on when the server was first opened. */
  private today = { day: -1, opened: 0, slots: [] as (TimeSlot & { type: number })[] };

  constructor(private readonly world: World) {
    world.ticks.add(() => {
      if (this.ticks++ % ticksPerCheck === 0) this.startAndEndDue();
    });
    world.playerEntered.add((player) => this.sendEventsAtLogin(player));
    world.playerLeft.add((player) => {
      this.delayedEnds.delete(player);
      const justEnded = [...this.lastEndAt].filter(([, at]) => world.now - at < maxUndetectedMs).map(([type]) => type);
      this.knownAtLogout.set(player.role!.id, [...this.runningEvents.keys(), ...justEnded]);
    });
    world.mapEntered.add((player) => {
      const info = this.delayedEnds.get(player);
      if (!info || this.isInOtherDungeon(player)) return;
      this.delayedEnds.delete(player);
      player.send(new ResSendChangeMajorEventInfoMessage({ majoreventinfo: info }));
    });
  }

  register(type: number, event: TimedEvent = {}): void {
    this.registeredEvents.set(type, event);
  }

  isOn(type: number): boolean {
    return this.runningEvents.has(type);
  }

  /** Seconds until it ends; 0 while it isn't on. */
  secondsLeftOf(type: number): number {
    const info = this.runningEvents.get(type);
    return info ? Math.max(0, info.startTime + info.endTime - Math.floor(this.world.date / secondMs)) : 0;
  }

  /** The number of the current event of a type, different each time; 0 while none is on. */
  runNumberOf(type: number): number {
    return this.runNumbers.get(type) ?? 0;
  }

  /** Starts one now, for `length` seconds. False if no feature has registered it, or if it is on already. */
  start(type: number, length: number, start = Math.floor(this.world.date / secondMs)): boolean {
    if (!this.registeredEvents.has(type) || this.isOn(type)) return false;
    const saved = savedTimetable(this.world);
    saved.count++;
    saved.going.push({ type, start, length, number: saved.count });
    return this.begin(type, length, start, saved.count);
  }

  /** After a restart, events go on. Those whose time is over end now, so that everybody gets what was earned. */
  resume(): void {
    const saved = savedTimetable(this.world);
    saved.going = saved.going.filter(({ type, length, start, number }) => this.begin(type, length, start, number));
    this.startAndEndDue();
  }

  private begin(type: number, length: number, start: number, number: number): boolean {
    const event = this.registeredEvents.get(type);
    if (!event) return false;
    this.runNumbers.set(type, number);
    this.runningEvents.set(
      type,
      new MajorEventInfo({ type, startTime: start, endTime: length, status: eventStatus.on }),
    );
    event.onBegin?.();
    this.sendEventInfo(this.runningEvents.get(type)!);
    return true;
  }

  end(type: number): void {
    const info = this.runningEvents.get(type);
    if (!info) return;
    this.runningEvents.delete(type);
    this.runNumbers.delete(type);
    this.lastEndAt.set(type, this.world.now);
    const saved = savedTimetable(this.world);
    saved.going = saved.going.filter((one) => one.type !== type);
    this.registeredEvents.get(type)!.onEnd?.();
    // Clients calculate from start and length whether an event is on. So the length is cut until the event is over even
    // for a client whose clock is behind.
    const lasted = Math.floor(this.world.date / secondMs) - info.startTime - clockSlackSeconds;
    const endTime = Math.max(0, Math.min(info.endTime, lasted));
    this.sendEventInfo(new MajorEventInfo({ ...info, endTime, status: eventStatus.over }));
  }

  private sendEventsAtLogin(player: Player): void {
    const { id } = player.role!;
    const missed = (this.knownAtLogout.get(id) ?? []).filter((type) => !this.isOn(type));
    this.knownAtLogout.delete(id);
    if (this.runningEvents.size)
      player.send(new ResSendMajorEventsInfoMessage({ majoreventsinfo: [...this.runningEvents.values()] }));
    // Events that have ended while the player was away, but which the client may still show. It announces the end of
    // escorts only.
    for (const type of missed) {
      const isEndAnnounced = type === kinds.TYPE_HUSONG;
      const info = { type, startTime: 0, endTime: 0, status: isEndAnnounced ? eventStatus.over : eventStatus.waiting };
      player.send(new ResSendChangeMajorEventInfoMessage({ majoreventinfo: new MajorEventInfo(info) }));
    }
  }

  private sendEventInfo(majoreventinfo: MajorEventInfo): void {
    const { type, status: state } = majoreventinfo;
    for (const player of this.world.players.values()) {
      if (!player.isInGame) continue;
      // At the end of the quiz, clients leave whatever dungeon they are in.
      if (type === kinds.TYPE_GUILD && state === eventStatus.over && this.isInOtherDungeon(player))
        this.delayedEnds.set(player, majoreventinfo);
      else player.send(new ResSendChangeMajorEventInfoMessage({ majoreventinfo }));
    }
  }

  /** True in a dungeon other than the guild's. */
  private isInOtherDungeon(player: Player): boolean {
    const run = this.world.runs.of(player.role!);
    return !!run && run.zone.q_zone_type !== EnumZoneType.TYPE_GUILDBOSS;
  }

  private slotsOnDay(date: number): (TimeSlot & { type: number })[] {
    const { openedAt } = this.world;
    const day = dayOf(date);
    if (day !== this.today.day || openedAt !== this.today.opened) {
      const slots = Q_timing.GetList().flatMap((row) => {
        const slot = SlotOnDay(row, date, openedAt);
        return slot ? [{ ...slot, type: row.q_type }] : [];
      });
      this.today = { day, opened: openedAt, slots };
    }
    return this.today.slots;
  }

  /** Starts what is due, and ends what is over. */
  startAndEndDue(): void {
    const { date } = this.world;
    const now = date / secondMs;
    for (const { type, startTime, endTime } of [...this.runningEvents.values()])
      if (now >= startTime + endTime) this.end(type);
    const { kept } = savedTimetable(this.world);
    for (const { type, startSeconds, durationSeconds } of this.slotsOnDay(date)) {
      if (
        !this.registeredEvents.has(type) ||
        now < startSeconds ||
        now >= startSeconds + durationSeconds ||
        kept[type] === startSeconds
      )
        continue;
      kept[type] = startSeconds;
      this.start(type, durationSeconds, startSeconds);
    }
  }
}
