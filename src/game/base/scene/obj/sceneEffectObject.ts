import { EnumActionName } from '#engine/animation/animationDefine';
import { MAnimationObject } from '#engine/animation/animationObject';
import { DisplayNode } from '#engine/common/displayNode';
import { MDirection } from '#engine/common/mDirection';
import { EffectUtil } from '#game/base/effect/effectUtil';
import type { Point } from '#platform/point';

/** The only `type` that is shown. */
const animationDataType = 0;

export interface SceneEffectData {
  type: number;
  effectid?: number | string;
  /** One of `EffectUtil`'s types. */
  effecttype?: number;
  actionname?: string;
  dir?: number;
  /** In map pixels. */
  pt?: Point;
  mod?: unknown;
}

/** A looping animation at one place of the map, such as the mark of an exit. */
export class SceneEffectObject extends DisplayNode {
  oAnimObject!: MAnimationObject | null;
  oData!: SceneEffectData | null;

  override Init(): void {
    super.Init();
    this.name = 'SceneEffectObject';
    this.oAnimObject = null;
    this.oData = null;
  }

  override Dispose(): void {
    this.oAnimObject?.Dispose();
    this.oAnimObject = null;
    super.Dispose();
  }

  OnFrame(_curTime: number): void {}

  SetData(data: SceneEffectData): void {
    if (this.bDispose) return;
    this.oData = data;
    if (data.type !== animationDataType) return;
    const { effecttype = EffectUtil.ENUM_TYPE_SCENE, actionname = EnumActionName.STAND5, dir = MDirection.UP } = data;
    if (!this.oAnimObject) {
      this.oAnimObject = new MAnimationObject();
      this.addChild(this.oAnimObject);
    }
    if (data.pt) this.SetPixPt(data.pt);
    this.oAnimObject.SetResUrlBase(EffectUtil.GetEffectUrl(effecttype, data.effectid ?? ''));
    this.oAnimObject.DoAction(actionname, dir);
  }
}
