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
  private _availableByType = new Map<number, Improvement>();
  /** When the player was last told of a type, by a cue or by opening its window. */
  private readonly _announcedAtMs = new Map<number, number>();
  private _unannouncedTypes: number[] = [];
  private _nextCueAtMs = 0;
  /**
   * Until this time new improvements are listed without a cue, because the server is still sending what the player has.
   */
  private _silentUntilMs = 0;
  readonly mark = new Mark(() => this._availableByType.size);

  constructor() {
    TimerUtil.TimeUpdate(this.UpdateStrongState, this, checkIntervalSeconds);
  }

  Reset(): void {
    this._availableByType.clear();
    this._announcedAtMs.clear();
    this._unannouncedTypes = [];
    this._silentUntilMs = this._nextCueAtMs = 0;
  }

  GetTypes(): readonly number[] {
    return [...this._availableByType.keys()];
  }

  UpdateStrongState(): void {
    if (!Mgr.mainPlayer || Mgr.sceneMap.bChangingState) return;
    this._silentUntilMs ||= TimerUtil.GetGameTimer() + silentAfterLoginMs;
    const improvementByType = AvailableImprovements();
    const newTypes = [...improvementByType.keys()].filter((type) => !this._availableByType.has(type));
    const isUnchanged = !newTypes.length && improvementByType.size === this._availableByType.size;
    const keptTypes = [...this._availableByType.keys()].filter((type) => improvementByType.has(type));
    this._availableByType = new Map([...keptTypes, ...newTypes].map((type) => [type, improvementByType.get(type)!]));
    if (isUnchanged) return;
    this.mark.Changed();
    const cue = Mgr.uiMgr.GetPanelByType('BecomeStrongerMarkExt');
    if (cue && !improvementByType.has(cue.type)) Mgr.uiMgr.HidePanel(cue);
    this._OfferCue(newTypes);
    Mgr.uiMgr.GetPanelByType('BianqiangMainExt')?.UpdateSoon();
  }

  private _OfferCue(types: readonly number[]): void {
    const nowMs = TimerUtil.GetGameTimer();
    if (nowMs < this._silentUntilMs) for (const type of types) this._announcedAtMs.set(type, nowMs);
    this._unannouncedTypes.push(
      ...types.filter((type) => nowMs - (this._announcedAtMs.get(type) ?? -repeatAfterMs) >= repeatAfterMs),
    );
    // Only one is announced at a time; the others are only in the list.
    if (nowMs < this._nextCueAtMs) this._unannouncedTypes = [];
    if (this._unannouncedTypes.length) Mgr.tips.cues.OfferCue(CueKind.STRONGER, () => this._ShowNextImprovement());
  }

  /** Announces the newest improvement: it belongs to what the player has just received. */
  private _ShowNextImprovement(): MUIPanel | null {
    for (let type = this._unannouncedTypes.pop(); type; type = this._unannouncedTypes.pop()) {
      const improvement = this._availableByType.get(type);
      if (!improvement) continue;
      this._announcedAtMs.set(type, TimerUtil.GetGameTimer());
      this._unannouncedTypes = [];
      this._nextCueAtMs = TimerUtil.GetGameTimer() + minCueIntervalMs;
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
    for (const type of types) this._announcedAtMs.set(type, TimerUtil.GetGameTimer());
    this._unannouncedTypes = this._unannouncedTypes.filter((type) => !types.includes(type));
    const cue = Mgr.uiMgr.GetPanelByType('BecomeStrongerMarkExt');
    if (cue && types.includes(cue.type)) Mgr.uiMgr.HidePanel(cue);
  }
}
