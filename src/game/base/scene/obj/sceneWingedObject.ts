import { EnumActionType } from '#engine/animation/animationDefine';
import { ToolBase } from '#engine/tool/toolBase';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_global } from '#game/data/bean/global';
import { ParseUtil } from '#game/utils/parseUtil';
import { SceneObjUtil } from '../sceneObjUtil';
import { SceneFightObject } from './sceneFightObject';

const { STAND, RUN } = EnumActionType;
const plainWing = 103;
const wingRow = 1029;
/** It unfolds for some seconds, and is gone for some, in ms. */
const shown = [3000, 7000] as const;
const hidden = [3000, 10000] as const;

/** A fighter whose armour has a wing of light, which is seen now and then while he stands or runs. */
export class SceneWingedObject extends SceneFightObject {
  /** The armour whose wing it is. */
  nWingId = 0;
  sWingResUrl = '';
  _isShowWing = false;
  /** Until it unfolds or folds; 0 while nothing waits. */
  _wingTimeId = 0;

  /** The art of an armour's wing. */
  _Getnresid(showId: number): number {
    const rows = ParseUtil.ReadJson<number[][]>(Q_global.Get(wingRow)?.q_string_value) ?? [];
    return Number(rows.find(([id]) => Number(id) === showId)?.[3] ?? plainWing);
  }

  UpdateGuangyuId(showId: number): void {
    if (showId === this.nWingId) return;
    this.nWingId = Math.max(0, showId);
    this._RefreshGuangyuRes();
  }

  _RefreshGuangyuRes(): void {
    this.HideWing(true);
    this.sWingResUrl = this.nWingId > 0 ? `res/animation/parts/wing/${this._Getnresid(this.nWingId)}` : '';
    this.ShowWing();
  }

  private _Await([least, most]: readonly [number, number], next: () => void): void {
    TimerUtil.ClearTimeout(this._wingTimeId || null);
    this._wingTimeId = TimerUtil.SetTimeout(this, next, ToolBase.RamdonRangeInt(least, most));
  }

  ShowWing(): void {
    if (!this.sWingResUrl || this._isShowWing) return;
    this._isShowWing = true;
    const { BIND_ACTION_LAYER_WING, guangyiActionMapping } = SceneObjUtil;
    this.oAnimGroup.AddBindPart(this.sWingResUrl, BIND_ACTION_LAYER_WING, guangyiActionMapping);
    this._Await(shown, this.HideWing);
  }

  /** For a while, or until it is asked for again. */
  HideWing(clear = false): void {
    TimerUtil.ClearTimeout(this._wingTimeId || null);
    this._wingTimeId = 0;
    if (this._isShowWing) this.oAnimGroup.RemoveBindPart(this.sWingResUrl);
    this._isShowWing = false;
    if (!clear) this._Await(hidden, this.ShowWing);
  }

  override SetStateShow(type: number, dir?: number, defaultResType?: number, force?: boolean): boolean {
    if (!super.SetStateShow(type, dir, defaultResType, force)) return false;
    if (type !== RUN && type !== STAND) this.HideWing(true);
    else if (this.sWingResUrl && !this._wingTimeId) this._Await(hidden, this.ShowWing);
    return true;
  }

  /** The next one in this figure brings a look of its own. */
  ClearBindPartParam(): void {
    this.HideWing(true);
    this.nWingId = 0;
    this.sWingResUrl = '';
  }

  override OnRecycle(): void {
    this.ClearBindPartParam();
    super.OnRecycle();
  }

  override Dispose(): void {
    this.ClearBindPartParam();
    super.Dispose();
  }
}
