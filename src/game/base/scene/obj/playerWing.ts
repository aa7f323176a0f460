import { ToolBase } from '#engine/tool/toolBase';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_global } from '#game/data/bean/global';
import { ParseUtil } from '#game/utils/parseUtil';
import { SceneObjUtil } from '../sceneObjUtil';

/** The group of pictures that wears the wing. */
interface Wearer {
  AddBindPart(url: string, levels: readonly number[], actions: Record<string, string>): void;
  RemoveBindPart(url: string): void;
}

const plainWing = 103;
const wingRow = 1029;
/** It unfolds for some seconds, and is gone for some, in ms. */
const shown = [3000, 7000] as const;
const hidden = [3000, 10000] as const;

/** The art of an armour's wing. */
export function WingArt(showId: number): number {
  const rows = ParseUtil.ReadJson<number[][]>(Q_global.Get(wingRow)?.q_string_value) ?? [];
  return Number(rows.find(([id]) => Number(id) === showId)?.[3] ?? plainWing);
}

/** The wing of light, which is seen now and then while its player stands or runs. */
export class PlayerWing {
  url = '';
  private isShown = false;
  private timer = 0;

  constructor(private readonly wearer: () => Wearer | null) {}

  SetArt(art: number): void {
    this.Fold();
    this.url = art ? `res/animation/parts/wing/${art}` : '';
    this.Unfold();
  }

  private Wait([least, most]: readonly [number, number], next: () => void): void {
    TimerUtil.ClearTimeout(this.timer || null);
    this.timer = this.url ? TimerUtil.SetTimeout(this, next, ToolBase.RamdonRangeInt(least, most)) : 0;
  }

  private Unfold(): void {
    const wearer = this.wearer();
    if (!this.url || this.isShown || !wearer) return;
    this.isShown = true;
    wearer.AddBindPart(this.url, SceneObjUtil.BIND_ACTION_LAYER_WING, SceneObjUtil.guangyiActionMapping);
    this.Wait(shown, this.Pause);
  }

  private Pause(): void {
    this.Fold();
    this.Wait(hidden, this.Unfold);
  }

  /** Another action than standing and running folds it at once. */
  Fold(): void {
    TimerUtil.ClearTimeout(this.timer || null);
    this.timer = 0;
    if (this.isShown) this.wearer()?.RemoveBindPart(this.url);
    this.isShown = false;
  }

  Rest(): void {
    if (!this.timer) this.Wait(hidden, this.Unfold);
  }
}
