import type { MUIPanel } from '#engine/ui/base/panel';
import { TimerUtil } from '#engine/utils/timerUtil';
import { CueKind } from '#game/main/cueLine';
import { Mgr } from '#game/main/mgr';
import { Mark } from '#game/utils/mark';
import { ImprovementIcon, ImprovementTypesIn, OpenImprovement } from './improvementPages';
import { AvailableImprovements, type Improvement } from './improvements';

const checkIntervalSeconds = 0.5;
/** A type that the player has been told of isn't announced again for this long. */
const repeatAfterMs = 600_000;
const silentAfterLoginMs = 5000;
const minCueIntervalMs = 300_000;

/**
 * Improvements (变强): checks at intervals what the player can improve, keeps the list, and announces new ones with a
 * cue.
 */
export class StrongModMgr {
  /** Available improvements by type, in the order in which they appeared. */
  private _available = new Map<number, Improvement>();
  /** When the player was last told of a type, by a cue or by opening its window. */
  private readonly _announcedMs = new Map<number, number>();
  private _unannounced: number[] = [];
  private _nextCueMs = 0;
  /**
   * Until this time new improvements are listed without a cue, because the server is still sending what the player has.
   */
  private _silentUntilMs = 0;
  readonly mark = new Mark(() => this._available.size);

  constructor() {
    TimerUtil.TimeUpdate(this.UpdateStrongState, this, checkIntervalSeconds);
  }

  Reset(): void {
    this._available.clear();
    this._announcedMs.clear();
    this._unannounced = [];
    this._silentUntilMs = this._nextCueMs = 0;
  }

  GetTypes(): readonly number[] {
    return [...this._available.keys()];
  }

  UpdateStrongState(): void {
    if (!Mgr.mainPlayer || Mgr.sceneMap.bChangingState) return;
    this._silentUntilMs ||= TimerUtil.GetGameTimer() + silentAfterLoginMs;
    const available = AvailableImprovements();
    const newTypes = [...available.keys()].filter((type) => !this._available.has(type));
    const isSame = !newTypes.length && available.size === this._available.size;
    const keptTypes = [...this._available.keys()].filter((type) => available.has(type));
    this._available = new Map([...keptTypes, ...newTypes].map((type) => [type, available.get(type)!]));
    if (isSame) return;
    this.mark.Changed();
    const cue = Mgr.uiMgr.GetPanelByType('BecomeStrongerMarkExt');
    if (cue && !available.has(cue.type)) Mgr.uiMgr.HidePanel(cue);
    this._OfferCue(newTypes);
    Mgr.uiMgr.GetPanelByType('BianqiangMainExt')?.UpdateSoon();
  }

  private _OfferCue(types: readonly number[]): void {
    const nowMs = TimerUtil.GetGameTimer();
    if (nowMs < this._silentUntilMs) for (const type of types) this._announcedMs.set(type, nowMs);
    this._unannounced.push(
      ...types.filter((type) => nowMs - (this._announcedMs.get(type) ?? -repeatAfterMs) >= repeatAfterMs),
    );
    // Only one is announced at a time; the others are only in the list.
    if (nowMs < this._nextCueMs) this._unannounced = [];
    if (this._unannounced.length) Mgr.tips.cues.OfferCue(CueKind.STRONGER, () => this._ShowNext());
  }

  /** Announces the newest improvement: it belongs to what the player has just received. */
  private _ShowNext(): MUIPanel | null {
    for (let type = this._unannounced.pop(); type; type = this._unannounced.pop()) {
      const improvement = this._available.get(type);
      if (!improvement) continue;
      this._announcedMs.set(type, TimerUtil.GetGameTimer());
      this._unannounced = [];
      this._nextCueMs = TimerUtil.GetGameTimer() + minCueIntervalMs;
      const panel = Mgr.uiMgr.ShowPanelByType('BecomeStrongerMarkExt');
      panel.UpdateView(improvement, ImprovementIcon(improvement.type), () => OpenImprovement(improvement.type));
      return panel;
    }
    return null;
  }

  /** Called when a window closes. The player needs no cue for the improvements in it any more. */
  OnPanelHided(name: string): void {
    const types = ImprovementTypesIn(name);
    if (!types.length) return;
    for (const type of types) this._announcedMs.set(type, TimerUtil.GetGameTimer());
    this._unannounced = this._unannounced.filter((type) => !types.includes(type));
    const cue = Mgr.uiMgr.GetPanelByType('BecomeStrongerMarkExt');
    if (cue && types.includes(cue.type)) Mgr.uiMgr.HidePanel(cue);
  }
}
