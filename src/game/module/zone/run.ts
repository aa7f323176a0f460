import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_exp_zone } from '#game/data/bean/battles';
import { Q_scene_monter_zone, Q_zone } from '#game/data/bean/zones';
import { WaveExperience } from './danrenfuben/trackerContent';
import { EnumZoneType } from './enumZoneType';
import type { ResZoneCountdownToClientMessage, ResZoneTrackingToClientMessage } from './zoneMessages';

const { TYPE_JY, TYPE_WD, TYPE_KFDR, TYPE_XINGMO } = EnumZoneType;
/** The `type` of a countdown to the start. */
export const startCountdownType = 0;

/** Not the server's clock, which the next heartbeat may set anew. */
const NowMs = () => TimerUtil.GetTimer();
/** Returns how long a run may last; 0 without limit. */
const LimitMsOf = (zone: number) => Q_zone.Get(zone)?.q_exist_time ?? 0;

/** What is known of the dungeon on this map. There is always one: outside, its kind is 0. */
export class Run {
  /** The last wave, or floor of the tower, that the server has named, and the first in this run; 0 before. */
  wave = 0;
  firstWave = 0;
  /** When the countdown to the start ends. Until then the tracker's time stands still. 0 without a countdown. */
  startsAtMs = 0;
  /** End of the time beside the mini map; 0 hides it. */
  private _stripEndsAtMs = 0;
  /** End of the time in the tracker; null while it is unknown. */
  private _trackerEndsAtMs: number | null = null;
  /** Kills by model; in the experience dungeon and the tower only those of the current wave. */
  readonly kills = new Map<number, number>();
  /**
   * Monsters may have fallen unseen: before the player came, or while the connection was lost. Nobody says whether a run
   * is a new one, so the first report that names living monsters gives the count, in a new run as well.
   */
  mayLackKills = true;
  /** Shows the victory; called after the boss's last words, unless the player asks to leave before. */
  ShowVictory: (() => void) | null = null;

  /** `kind` is an `EnumZoneType`. `zone` is the dungeon's id; until the server names it, that of the run before. */
  constructor(
    readonly map = 0,
    readonly kind = 0,
    public zone = 0,
  ) {}

  private get _isCountedByWave(): boolean {
    return this.kind === TYPE_JY || this.kind === TYPE_WD;
  }

  Begin({ zoneModelid, type, time }: ResZoneCountdownToClientMessage): void {
    this.zone = zoneModelid;
    this._stripEndsAtMs = 0;
    if (type === startCountdownType) {
      this.kills.clear();
      this.mayLackKills = false;
      this.startsAtMs = time && NowMs() + time * 1000;
      if (!this._isCountedByWave && this.kind !== TYPE_KFDR) this._trackerEndsAtMs = null;
    }
    // An inner demon's time runs at once if there is no countdown.
    const limitMs = LimitMsOf(zoneModelid);
    if (limitMs && (this.startsAtMs || this.kind === TYPE_XINGMO))
      this._trackerEndsAtMs = (this.startsAtMs || NowMs()) + limitMs;
  }

  /** Starts the time of the dungeon: after the countdown, and at each landing in a team's run. */
  StartTime(zone = this.zone): void {
    this.startsAtMs = 0;
    const limitMs = LimitMsOf(zone);
    if (limitMs) this._stripEndsAtMs = this._trackerEndsAtMs = NowMs() + limitMs;
  }

  Report(message: ResZoneTrackingToClientMessage): void {
    const { zoneModelid, deployNum, countdown } = message;
    if (this._isCountedByWave && deployNum !== this.wave) this.kills.clear();
    this.zone = zoneModelid;
    this.wave = deployNum;
    this.firstWave ||= deployNum;
    // The time of a team's run is that of the dungeon.
    if (this.kind !== TYPE_KFDR) {
      this._stripEndsAtMs = countdown && NowMs() + countdown * 1000;
      if (this._isCountedByWave) this._trackerEndsAtMs = (this.startsAtMs || NowMs()) + countdown * 1000;
      // A guess: after a return nobody says how long the dungeon lasts, so the time of the first wave stands in.
      else if (this.mayLackKills && countdown) this._trackerEndsAtMs ??= this._stripEndsAtMs;
    }
    if (this.mayLackKills) this._CountUnseenKills(message);
  }

  /**
   * Counts those who have come but don't live, if the report names living monsters of this dungeon. A guess where waves
   * come by time, or are just appearing: others than the fallen may be missing, too.
   */
  private _CountUnseenKills({ zoneModelid, deployNum, monsterid, monsterNum }: ResZoneTrackingToClientMessage): void {
    // In the tower the death of the only target ends the floor.
    if (this.kind === TYPE_WD || monsterid.length !== monsterNum.length) return;
    const fallen = new Map<number, number>();
    const Add = (model: number, count: number) => fallen.set(model, count + (fallen.get(model) ?? 0));
    for (const { q_zone, q_order, q_monster, q_num } of Q_scene_monter_zone.GetList())
      if (q_zone === zoneModelid && (this.kind === TYPE_JY ? q_order === deployNum : q_order <= deployNum))
        Add(q_monster, q_num);
    if (!monsterid.some((model) => fallen.has(model))) return;
    monsterid.forEach((model, i) => Add(model, -monsterNum[i]));
    for (const [model, count] of fallen) this.kills.set(model, Math.max(0, count));
    this.mayLackKills = false;
  }

  /** The time beside the mini map; 0 hides it. */
  get stripSecondsLeft(): number {
    return Math.max(0, this._stripEndsAtMs - NowMs()) / 1000;
  }

  /** The time in the tracker; null while it is unknown. */
  get trackerSecondsLeft(): number | null {
    const { _trackerEndsAtMs: endsAtMs } = this;
    return endsAtMs === null ? null : Math.max(0, endsAtMs - (this.startsAtMs || NowMs())) / 1000;
  }

  /** The experience from this run of the experience dungeon, including the current wave. */
  get experience(): number {
    const { firstWave, wave } = this;
    return Q_exp_zone.GetList().reduce(
      (sum, { q_id }) => sum + (q_id >= firstWave && q_id <= wave ? WaveExperience(q_id) : 0),
      0,
    );
  }
}
