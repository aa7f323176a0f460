import { TimerUtil } from '#engine/utils/timerUtil';
import { Mgr } from '#game/main/mgr';
import { Mark } from '#game/utils/mark';
import { ImprovementIcon, ImprovementTypesIn, OpenImprovement } from './improvementPages';
import { AvailableImprovements, type Improvement } from './improvements';

const checkIntervalSeconds = 0.5;
const silentAfterLoginMs = 5000;
const CueKeyOf = (type: number) => `improvement ${type}`;

/**
 * Improvements (变强): checks at intervals what the player can improve, keeps the list, and announces new ones with a
 * cue.
 */
export class StrongModMgr {
  /** Available improvements by type, in the order in which they appeared. */
  private _availableByType = new Map<number, Improvement>();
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
    const keptTypes = this.GetTypes().filter((type) => improvementByType.has(type));
    for (const type of this.GetTypes()) if (!improvementByType.has(type)) Mgr.tips.cues.Withdraw(CueKeyOf(type));
    this._availableByType = new Map([...keptTypes, ...newTypes].map((type) => [type, improvementByType.get(type)!]));
    if (isUnchanged) return;
    this.mark.Changed();
    if (TimerUtil.GetGameTimer() >= this._silentUntilMs)
      for (const type of newTypes) this._AddCue(improvementByType.get(type)!);
    Mgr.uiMgr.GetPanelByType('BianqiangMainExt')?.UpdateSoon();
  }

  private _AddCue(improvement: Improvement): void {
    const { type } = improvement;
    if (improvement.isQuiet?.()) return;
    Mgr.tips.cues.Add('edge', CueKeyOf(type), () => {
      const cue = Mgr.uiMgr.ShowPanelByType('BecomeStrongerMarkExt');
      cue.UpdateView(improvement, ImprovementIcon(type), () => OpenImprovement(type));
      return cue;
    });
  }

  /** Called when a window closes. The player needs no cue for the improvements in it any more. */
  OnPanelHided(name: string): void {
    for (const type of ImprovementTypesIn(name)) Mgr.tips.cues.Withdraw(CueKeyOf(type));
  }
}
