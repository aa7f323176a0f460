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
import type { Player } from './player.ts';
import { runSafely } from './runSafely.ts';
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

/** An event that is on, or whose `onEnd` is running. */
interface EventRun {
  /** Different for each run. */
  number: number;
  info: MajorEventInfo;
  /** Ids of the roles for which it goes on, if it is already over for all others. */
  participantIds?: ReadonlySet<number>;
}

const isOpenTo = ({ participantIds }: EventRun, { role }: Player): boolean => participantIds?.has(role!.id) ?? true;

const eventStatus = { waiting: 0, on: 1, over: 2 };
const secondMs = 1000;
/** How far a client's clock may be behind. */
const clockSlackSeconds = 5;
const ticksPerCheck = 10;

/** The timed events. They only take place if a feature has registered them; each can also be started by hand. */
export class Timetable {
  private readonly registeredEvents = new Map<number, TimedEvent>();
  private readonly runs = new Map<number, EventRun>();
  private ticks = 0;
  /** Cache of today's hours. They also depend on when the server was first opened. */
  private today = { day: -1, opened: 0, slots: [] as (TimeSlot & { type: number })[] };

  constructor(private readonly world: World) {
    world.ticks.add(() => {
      if (this.ticks++ % ticksPerCheck === 0) this.startAndEndDue();
    });
    world.playerEntered.add((player) => this.sendEventsAtLogin(player));
  }

  register(type: number, event: TimedEvent = {}): void {
    this.registeredEvents.set(type, event);
  }

  isOn(type: number): boolean {
    return this.runs.get(type)?.info.status === eventStatus.on;
  }

  /** Seconds until it ends; 0 while it isn't on. */
  secondsLeftOf(type: number): number {
    if (!this.isOn(type)) return 0;
    const { startTime, endTime } = this.runs.get(type)!.info;
    return Math.max(0, startTime + endTime - Math.floor(this.world.date / secondMs));
  }

  /** The number of the current run of an event, different each time. It is 0 before the start and after `onEnd`. */
  runNumberOf(type: number): number {
    return this.runs.get(type)?.number ?? 0;
  }

  /**
   * False if midnight has passed since the event began, as when its end is made up for after a restart: then its pay
   * doesn't count for the new day. It can be asked during the event and in its `onEnd`.
   */
  hasBegunToday(type: number): boolean {
    const run = this.runs.get(type);
    return !!run && dayOf(run.info.startTime * secondMs) === dayOf(this.world.date);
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
    const info = new MajorEventInfo({ type, startTime: start, endTime: length, status: eventStatus.on });
    this.runs.set(type, { number, info });
    event.onBegin?.();
    this.sendEventInfo(info);
    return true;
  }

  end(type: number): void {
    if (!this.isOn(type)) return;
    const run = this.runs.get(type)!;
    const saved = savedTimetable(this.world);
    saved.going = saved.going.filter((one) => one.type !== type);
    run.info = this.endedInfoOf(run);
    // Until `onEnd` is done, the state and the day of this run can still be looked up.
    runSafely(() => this.registeredEvents.get(type)!.onEnd?.());
    this.runs.delete(type);
    this.sendEventInfo(run.info, (player) => isOpenTo(run, player));
  }

  /** Ends the event for all roles but these, for which it goes on. Later calls can end it for some of them. */
  endForOthers(type: number, participantIds: ReadonlySet<number>): void {
    const run = this.runs.get(type)!;
    const before = { ...run };
    run.participantIds = new Set(participantIds);
    this.sendEventInfo(this.endedInfoOf(run), (player) => isOpenTo(before, player) && !isOpenTo(run, player));
  }

  /**
   * Clients calculate from start and length whether an event is on. So the length is cut until the event is over even
   * for a client whose clock is behind.
   */
  private endedInfoOf({ info: { type, startTime, endTime } }: EventRun): MajorEventInfo {
    const lasted = Math.floor(this.world.date / secondMs) - startTime - clockSlackSeconds;
    const length = Math.max(0, Math.min(endTime, lasted));
    return new MajorEventInfo({ type, startTime, endTime: length, status: eventStatus.over });
  }

  private sendEventsAtLogin(player: Player): void {
    const running = [...this.runs.values()].filter((run) => isOpenTo(run, player)).map(({ info }) => info);
    if (running.length) player.send(new ResSendMajorEventsInfoMessage({ majoreventsinfo: running }));
    // After a lost connection the client may still show events that have ended meanwhile. With the start it also knows
    // which ones have ended early.
    const { kept: lastStarts } = savedTimetable(this.world);
    for (const type of this.registeredEvents.keys())
      if (!running.some((info) => info.type === type))
        this.sendEventInfoTo(
          player,
          new MajorEventInfo({ type, startTime: lastStarts[type] ?? 0, status: eventStatus.waiting }),
        );
  }

  private sendEventInfo(info: MajorEventInfo, isReceiver: (player: Player) => boolean = () => true): void {
    // At the end of the quiz, clients leave whatever dungeon they are in. In others they only learn that it isn't on.
    const isQuizEnd = info.type === kinds.TYPE_GUILD && info.status === eventStatus.over;
    const quietInfo = new MajorEventInfo({ ...info, status: eventStatus.waiting });
    for (const player of this.world.players.values())
      if (player.isInGame && isReceiver(player))
        this.sendEventInfoTo(player, isQuizEnd && this.isInOtherDungeon(player) ? quietInfo : info);
  }

  private sendEventInfoTo(player: Player, majoreventinfo: MajorEventInfo): void {
    player.send(new ResSendChangeMajorEventInfoMessage({ majoreventinfo }));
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
    for (const { info } of [...this.runs.values()]) if (now >= info.startTime + info.endTime) this.end(info.type);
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
