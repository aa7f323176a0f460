import type { MUIPanel } from '#engine/ui/base/panel';
import { TimerUtil } from '#engine/utils/timerUtil';
import { CueKind } from '#game/main/cueLine';
import { Mgr } from '#game/main/mgr';
import { Mark } from '#game/utils/mark';
import { type Check, ReadyNow } from './strongChecks';
import { IconOf, Open, TypesOf } from './strongWays';

/** In seconds. */
const pause = 0.5;
/** In milliseconds: whoever has seen a way hears of it again only after so long. */
const again = 600_000;
const arrival = 5000;
const betweenCues = 300_000;

/** What the player could do now to become stronger: marks and the bag are asked, nobody has to tell. */
export class StrongModMgr {
  /** In the order in which they came up. */
  private _ready = new Map<number, Check>();
  /** Told in a cue, or by the player's own visit, and when. */
  private readonly _toldAt = new Map<number, number>();
  private _untold: number[] = [];
  private _nextCue = 0;
  /** Until the world has told what he is and has: all that is in the list without a word. */
  private _silentUntil = 0;
  readonly mark = new Mark(() => this._ready.size);

  constructor() {
    TimerUtil.TimeUpdate(this.UpdateStrongState, this, pause);
  }

  Reset(): void {
    this._ready.clear();
    this._toldAt.clear();
    this._untold = [];
    this._silentUntil = this._nextCue = 0;
  }

  GetTypes(): readonly number[] {
    return [...this._ready.keys()];
  }

  UpdateStrongState(): void {
    if (!Mgr.mainPlayer || Mgr.sceneMap.bChangingState) return;
    this._silentUntil ||= TimerUtil.GetGameTimer() + arrival;
    const now = ReadyNow();
    const news = [...now.keys()].filter((type) => !this._ready.has(type));
    const isSame = !news.length && now.size === this._ready.size;
    const kept = [...this._ready.keys()].filter((type) => now.has(type));
    this._ready = new Map([...kept, ...news].map((type) => [type, now.get(type)!]));
    if (isSame) return;
    this.mark.Changed();
    const cue = Mgr.uiMgr.GetPanelByType('BecomeStrongerMarkExt');
    if (cue && !now.has(cue.type)) Mgr.uiMgr.HidePanel(cue);
    this._Announce(news);
    Mgr.uiMgr.GetPanelByType('BianqiangMainExt')?.UpdateSoon();
  }

  private _Announce(news: readonly number[]): void {
    const time = TimerUtil.GetGameTimer();
    if (time < this._silentUntil) for (const type of news) this._toldAt.set(type, time);
    this._untold.push(...news.filter((type) => time - (this._toldAt.get(type) ?? -again) >= again));
    // One at a time is told; the others wait in the list.
    if (time < this._nextCue) this._untold = [];
    if (this._untold.length) Mgr.tips.cues.Offer(CueKind.STRONGER, () => this._ShowNext());
  }

  /** The newest first: it is what he has just got. */
  private _ShowNext(): MUIPanel | null {
    for (let type = this._untold.pop(); type; type = this._untold.pop()) {
      const check = this._ready.get(type);
      if (!check) continue;
      this._toldAt.set(type, TimerUtil.GetGameTimer());
      this._untold = [];
      this._nextCue = TimerUtil.GetGameTimer() + betweenCues;
      const panel = Mgr.uiMgr.ShowPanelByType('BecomeStrongerMarkExt');
      panel.UpdateView(check, IconOf(check.type), () => Open(check.type));
      return panel;
    }
    return null;
  }

  /** Whoever has been there needs no cue. */
  OnPanelHided(name: string): void {
    const types = TypesOf(name);
    if (!types.length) return;
    for (const type of types) this._toldAt.set(type, TimerUtil.GetGameTimer());
    this._untold = this._untold.filter((type) => !types.includes(type));
    const cue = Mgr.uiMgr.GetPanelByType('BecomeStrongerMarkExt');
    if (cue && types.includes(cue.type)) Mgr.uiMgr.HidePanel(cue);
  }
}
