import type { LoadOwner } from '#engine/loader/loadCell';
import { LoadMgr, LoadPriority_Preload } from '#engine/loader/loadMgr';
import { TimerUtil } from '#engine/utils/timerUtil';
import { EffectUtil } from '#game/base/effect/effectUtil';
import { LeapLesson } from '#game/base/effect/leapLesson';
import { SkillEffect } from '#game/base/effect/skillEffect';
import { Mgr } from '#game/main/mgr';
import type { EffectInfo } from '#game/module/map/mapRecords';
import type { Point } from '#platform/point';
import { SceneActiveObject } from './sceneActiveObject';

/** Radius in pixels of the effects that mark where an attack will hit. */
const dangerMarkRadii: Readonly<Record<number, number>> = { 21: 150, 22: 90 };
/** Longer than any attack needs. After that a mark is ignored, in case the server never removed it. */
const maxMarkMs = 4000;
const dangerMarkIds = Object.keys(dangerMarkRadii).map(Number);

/** Preloads the danger marks, so that they show as soon as a boss uses them. */
export function PreloadDangerMarks(owner: LoadOwner): void {
  for (const mark of dangerMarkIds) {
    const url = EffectUtil.GetEffectUrl(EffectUtil.ENUM_TYPE_OTHER, mark);
    LoadMgr.LoadAnimation(`${url}/stand/stand`, owner, LoadPriority_Preload);
  }
}

/** An effect that the server puts on the ground, such as the mark where a boss's attack will hit. */
export class SceneEffect extends SceneActiveObject {
  private static readonly _dangerMarks = new Set<SceneEffect>();
  radius!: number;
  private _shownAt = 0;

  /** The danger mark that covers a point of the scene, if there is one. */
  static DangerMarkAt({ x, y }: Point): SceneEffect | undefined {
    const now = TimerUtil.GetTimer();
    for (const mark of SceneEffect._dangerMarks)
      if (Math.hypot(mark.x - x, mark.y - y) <= mark.radius && now < mark._shownAt + maxMarkMs) return mark;
    return undefined;
  }

  override Dispose(): void {
    LeapLesson.End(this);
    SceneEffect._dangerMarks.delete(this);
    super.Dispose();
  }

  override OnRecycle(): void {
    LeapLesson.End(this);
    SceneEffect._dangerMarks.delete(this);
    super.OnRecycle();
  }

  override Init(): void {
    super.Init();
    this.name = 'SceneEffect';
    this.bNonMouseHit = true;
    this.oShadow.visible = false;
  }

  override SetDataWithBean({ effectId, effectModelId, x, y, play, target }: EffectInfo): void {
    this.oSid = effectId;
    this.nGid = effectId.toGID();
    this.setPosition(x, -y);
    this.radius = dangerMarkRadii[effectModelId] ?? 0;
    this._shownAt = TimerUtil.GetTimer();
    if (this.radius) SceneEffect._dangerMarks.add(this);
    if (play && target.toGID() === Mgr.mainPlayer?.nGid) LeapLesson.Begin(this, play);
    this.oBottomContainer.addChild(SkillEffect.Create(effectModelId, EffectUtil.ENUM_TYPE_OTHER, false));
  }
}
