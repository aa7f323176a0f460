import { EnumActionType } from '#engine/animation/animationDefine';
import { ToolBase } from '#engine/tool/toolBase';
import { TimerUtil } from '#engine/utils/timerUtil';
import { Q_global } from '#game/data/bean/global';
import { ParseUtil } from '#game/utils/parseUtil';
import { SceneObjUtil } from '../sceneObjUtil';
import { SceneFightObject } from './sceneFightObject';

const { STAND, RUN } = EnumActionType;
const defaultWingArt = 103;
/** Row of `Q_global` with the wing of each armour. */
const wingTableRow = 1029;
/** The wing shows for a random time of this range. */
const wingShownMs = [3000, 7000] as const;
/** Then it is hidden for a random time of this range. */
const wingHiddenMs = [3000, 10000] as const;

/** A fighter whose armour can have wings of light. They show now and then while it stands or runs. */
export class SceneWingedObject extends SceneFightObject {
  /** The armour's id in the table of wings; 0 for none. */
  nWingId = 0;
  sWingResUrl = '';
  _isShowWing = false;
  /** Timer that shows or hides the wings; 0 if none is running. */
  _wingTimeId = 0;

  /** The art of an armour's wing. */
  _WingArtOf(showId: number): number {
    const rows = ParseUtil.ReadList<number[]>(Q_global.Get(wingTableRow)?.q_string_value);
    return Number(rows.find(([id]) => Number(id) === showId)?.[3] ?? defaultWingArt);
  }

  UpdateGuangyuId(showId: number): void {
    if (showId === this.nWingId) return;
    this.nWingId = Math.max(0, showId);
    this._RefreshGuangyuRes();
  }

  _RefreshGuangyuRes(): void {
    this.HideWing(true);
    this.sWingResUrl = this.nWingId > 0 ? `res/animation/parts/wing/${this._WingArtOf(this.nWingId)}` : '';
    this.ShowWing();
  }

  /** Calls `callback` after a random time between the two. */
  private _ScheduleAfterRandomTime([minMs, maxMs]: readonly [number, number], callback: () => void): void {
    TimerUtil.ClearTimeout(this._wingTimeId || null);
    this._wingTimeId = TimerUtil.SetTimeout(this, callback, ToolBase.RamdonRangeInt(minMs, maxMs));
  }

  ShowWing(): void {
    if (!this.sWingResUrl || this._isShowWing) return;
    this._isShowWing = true;
    const { BIND_ACTION_LAYER_WING, guangyiActionMapping } = SceneObjUtil;
    this.oAnimGroup.AddBindPart(this.sWingResUrl, BIND_ACTION_LAYER_WING, guangyiActionMapping);
    this._ScheduleAfterRandomTime(wingShownMs, this.HideWing);
  }

  /** Hides the wings. They show again after a while, unless `clear` is set. */
  HideWing(clear = false): void {
    TimerUtil.ClearTimeout(this._wingTimeId || null);
    this._wingTimeId = 0;
    if (this._isShowWing) this.oAnimGroup.RemoveBindPart(this.sWingResUrl);
    this._isShowWing = false;
    if (!clear) this._ScheduleAfterRandomTime(wingHiddenMs, this.ShowWing);
  }

  override SetStateShow(type: number, dir?: number, defaultResType?: number, force?: boolean): boolean {
    if (!super.SetStateShow(type, dir, defaultResType, force)) return false;
    if (type !== RUN && type !== STAND) this.HideWing(true);
    else if (this.sWingResUrl && !this._wingTimeId) this._ScheduleAfterRandomTime(wingHiddenMs, this.ShowWing);
    return true;
  }

  /** Removes all that the next player in this object must not inherit. */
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
