import type { LoadOwner } from '#engine/loader/loadCell';
import { LoadMgr, LoadPriority_Preload } from '#engine/loader/loadMgr';
import { TimerUtil } from '#engine/utils/timerUtil';
import { EffectUtil } from '#game/base/effect/effectUtil';
import { SkillEffect } from '#game/base/effect/skillEffect';
import { Extra } from '#game/data/extras';
import type { EffectInfo } from '#game/module/map/mapRecords';
import type { Point } from '#platform/point';
import { SceneActiveObject } from './sceneActiveObject';

/** Longer than any attack needs. After that a mark is ignored, in case the server never removed it. */
const maxMarkMs = 4000;

/** Preloads the danger marks, so that they show as soon as a boss uses them. */
export function PreloadDangerMarks(owner: LoadOwner): void {
  for (const mark of Object.keys(Extra('dangerMarks')).map(Number)) {
    const url = EffectUtil.GetEffectUrl(EffectUtil.ENUM_TYPE_OTHER, mark);
    LoadMgr.LoadAnimation(`${url}/stand/stand`, owner, LoadPriority_Preload);
  }
}

/** An effect that the server puts on the ground. Only danger marks are drawn: see `Extras.dangerMarks`. */
export class SceneEffect extends SceneActiveObject {
  private static readonly _dangerMarks = new Set<SceneEffect>();
  radius = 0;
  private _shownAt = 0;

  /** The danger mark that covers a point of the scene, or comes as near to it as `marginPx`, if there is one. */
  static DangerMarkAt({ x, y }: Point, marginPx = 0): SceneEffect | undefined {
    const now = TimerUtil.GetTimer();
    for (const mark of SceneEffect._dangerMarks)
      if (Math.hypot(mark.x - x, mark.y - y) <= mark.radius + marginPx && now < mark._shownAt + maxMarkMs) return mark;
    return undefined;
  }

  override Dispose(): void {
    SceneEffect._dangerMarks.delete(this);
    super.Dispose();
  }

  override OnRecycle(): void {
    SceneEffect._dangerMarks.delete(this);
    super.OnRecycle();
  }

  override Init(): void {
    super.Init();
    this.name = 'SceneEffect';
    this.bNonMouseHit = true;
    this.oShadow.visible = false;
  }

  override SetDataWithBean({ effectId, effectModelId, x, y }: EffectInfo): void {
    this.oSid = effectId;
    this.nGid = effectId.toGID();
    this.setPosition(x, -y);
    this.radius = Extra('dangerMarks')[effectModelId] ?? 0;
    if (!this.radius) return;
    this._shownAt = TimerUtil.GetTimer();
    SceneEffect._dangerMarks.add(this);
    this.oBottomContainer.addChild(SkillEffect.Create(effectModelId, EffectUtil.ENUM_TYPE_OTHER, false));
  }
}
