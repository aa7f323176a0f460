import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_exp_zone } from '#game/data/bean/battles';
import { Q_scene_monter_zone, Q_zone } from '#game/data/bean/zones';
import { ZoneOf } from '#game/data/mapKinds';
import { ItemUtil } from '#game/utils/itemUtil';
import { EnumZoneType } from './enumZoneType';
import type { ResZoneCountdownToClientMessage, ResZoneTrackingToClientMessage } from './zoneMessages';

const { TYPE_JY, TYPE_WD, TYPE_KFDR, TYPE_XINGMO } = EnumZoneType;
/** The `type` of a countdown to the start. */
export const startCountdownType = 0;
/** Returns how long a run may last; 0 without limit. */
const LimitMsOf = (zone: number) => Q_zone.Get(zone)?.q_exist_time ?? 0;

/**
 * The player's stay in a dungeon, from its first map to its last. There is always one: on an open map its kind is 0, and
 * it ends with that map. Its times are milliseconds of the device's clock, since the next heartbeat may set the server's
 * anew.
 */
export class Run {
  /** The last wave, or floor of the tower, that the server has named; 0 before. */
  wave = 0;
  /** The first one in this run. A guess after a login: the server may name only the current one. */
  firstWave = 0;
  /** Kills by model; in the experience dungeon and the tower only those of the current wave. */
  private readonly _kills = new Map<number, number>();
  /**
   * Monsters may have fallen unseen: before the player came, or while the connection was lost. Nobody says whether a run
   * is a new one, so the first report that names living monsters gives the count, in a new run as well.
   */
  private _mayLackKills = true;
  /** When the countdown to the start ends; 0 without one. Until then the tracker's time stands still. */
  startsAtMs = 0;
  /** Ends of the time beside the mini map, where 0 hides it, and of the one in the tracker, where null is unknown. */
  private _stripEndsAtMs = 0;
  private _trackerEndsAtMs: number | null = null;
  /** The victory, until it is shown. `id` is that of the dungeon, or the floor of the tower. */
  victory: { id: number; isFirstClear: boolean } | null = null;

  /** `map` is the player's. `zone` is the dungeon's id; until the server names it, that of the run before. */
  constructor(
    public map = 0,
    public zone = 0,
  ) {}

  /** An `EnumZoneType`; 0 on an open map. */
  get kind(): number {
    return ZoneOf(this.map)?.q_zone_type ?? 0;
  }

  /** Continues the run on this map if it belongs to the same dungeon, and returns true then. */
  ContinueOn(map: number): boolean {
    const dungeon = ZoneOf(map);
    // After a lost connection the player enters the same map again, which may be an open one.
    const isSameRun = map === this.map || (!!dungeon && dungeon === ZoneOf(this.map));
    if (isSameRun) this.map = map;
    return isSameRun;
  }

  /** True if the tracker shows one wave, with its time. */
  private get _isTrackedByWave(): boolean {
    return this.kind === TYPE_JY || this.kind === TYPE_WD;
  }

  Begin({ zoneModelid, type, time }: ResZoneCountdownToClientMessage): void {
    this.zone = zoneModelid;
    this._stripEndsAtMs = 0;
    if (type === startCountdownType) {
      this._kills.clear();
      this._mayLackKills = false;
      this.startsAtMs = time && TimerUtil.GetTimer() + time * 1000;
      if (!this._isTrackedByWave && this.kind !== TYPE_KFDR) this._trackerEndsAtMs = null;
    }
    // An inner demon's time runs at once if there is no countdown.
    const limitMs = this.startsAtMs || this.kind === TYPE_XINGMO ? LimitMsOf(zoneModelid) : 0;
    if (limitMs) this._trackerEndsAtMs = (this.startsAtMs || TimerUtil.GetTimer()) + limitMs;
  }

  StartTime(zone: number): void {
    const [nowMs, limitMs] = [TimerUtil.GetTimer(), LimitMsOf(zone)];
    // On slow devices the countdown is seen late, and the server's time already runs.
    const startMs = Math.min(nowMs, this.startsAtMs || nowMs);
    if (limitMs) this._stripEndsAtMs = this._trackerEndsAtMs = startMs + limitMs;
    this.startsAtMs = 0;
  }

  Report(message: ResZoneTrackingToClientMessage): void {
    const { zoneModelid, deployNum, countdown } = message;
    if (this._isTrackedByWave && deployNum !== this.wave) this._kills.clear();
    this.zone = zoneModelid;
    this.wave = deployNum;
    this.firstWave ||= deployNum;
    // A team's run has only the time of the dungeon.
    if (this.kind !== TYPE_KFDR) {
      const endsAtMs = TimerUtil.GetTimer() + countdown * 1000;
      this._stripEndsAtMs = countdown && endsAtMs;
      if (this._isTrackedByWave) this._trackerEndsAtMs = endsAtMs;
      // A guess: after a return nobody says how long the dungeon lasts, so the time of one wave stands in.
      else if (this._mayLackKills && countdown) this._trackerEndsAtMs ??= endsAtMs;
    }
    if (this._mayLackKills) this._CountUnseenKills(message);
  }

  /** Called when the server names the current wave of the experience dungeon, which may be before the first report. */
  SetFirstWave(wave: number): void {
    if (this.kind === TYPE_JY) this.firstWave ||= wave;
  }

  /** Called when the result is shown, or the player asks to leave. In the tower the next floor may follow. */
  End(): void {
    this.startsAtMs = 0;
    this.victory = null;
  }

  // Kills

  KillsOf(model: number): number {
    return this._kills.get(model) ?? 0;
  }

  CountKill(model: number): void {
    this._kills.set(model, this.KillsOf(model) + 1);
  }

  /** Sets whether the boss of this map is dead. */
  SetBossDead(model: number, isDead: boolean): void {
    this._kills.set(model, Number(isDead));
  }

  OnLineLost(): void {
    this._mayLackKills = true;
  }

  /**
   * Counts the monsters that have come and aren't alive, if the report names living ones of this dungeon. A guess: where
   * waves come by time, those of earlier waves may still live, and some of a model that is just appearing are missing.
   */
  private _CountUnseenKills({ zoneModelid, deployNum, monsterid, monsterNum }: ResZoneTrackingToClientMessage): void {
    const LivingOf = (model: number) =>
      monsterid.reduce((sum, id, i) => sum + (id === model ? (monsterNum[i] ?? 0) : 0), 0);
    const groups = Q_scene_monter_zone.GetList().filter(({ q_zone }) => q_zone === zoneModelid);
    const models = [...new Set(groups.map(({ q_monster }) => q_monster))];
    // In the tower the death of the only target ends the floor.
    if (this.kind === TYPE_WD || !models.some(LivingOf)) return;
    this._mayLackKills = groups.some(({ q_monster, q_order }) => q_order === deployNum && !LivingOf(q_monster));
    const firstWave = this.kind === TYPE_JY ? deployNum : 0;
    for (const model of models) {
      const living = LivingOf(model);
      // A model of the current wave that isn't named may be still to come, such as its boss. The next report tells.
      const lastWave = living ? deployNum : deployNum - 1;
      const count = groups
        .filter(({ q_monster, q_order }) => q_monster === model && q_order >= firstWave && q_order <= lastWave)
        .reduce((sum, { q_num }) => sum + q_num, -living);
      this._kills.set(model, Math.max(this.KillsOf(model), count));
    }
  }

  // Times

  get stripSecondsLeft(): number {
    return Math.max(0, this._stripEndsAtMs - TimerUtil.GetTimer()) / 1000;
  }

  get trackerSecondsLeft(): number | null {
    const { _trackerEndsAtMs: endsAtMs, startsAtMs } = this;
    return endsAtMs && Math.max(0, endsAtMs - Math.max(startsAtMs, TimerUtil.GetTimer())) / 1000;
  }

  /** Returns the rows of the experience dungeon's waves in this run, up to the one with this number. */
  WavesUpTo(last: number): Q_exp_zone[] {
    return Q_exp_zone.GetList().filter(({ q_id }) => q_id >= this.firstWave && q_id <= last);
  }

  /** The experience from this run of the experience dungeon, including the current wave. */
  get experience(): number {
    const rewards = this.WavesUpTo(this.wave).map(({ q_reward }) => ItemUtil.ParseReward(q_reward)[0]?.itemNum ?? 0);
    return rewards.reduce((sum, num) => sum + num, 0);
  }
}
