import type { LoadOwner } from '#engine/loader/loadCell';
import { LoadMgr, LoadPriority_Preload } from '#engine/loader/loadMgr';
import { EffectUtil } from '#game/base/effect/effectUtil';
import { SkillEffect } from '#game/base/effect/skillEffect';
import type { EffectInfo } from '#game/module/map/mapRecords';
import { SceneActiveObject } from './sceneActiveObject';

const marks = [21, 22];

/** Who sees danger too late hasn't seen it: its marks are there before whoever makes them strikes. */
export function PrepareMarks(owner: LoadOwner): void {
  for (const mark of marks) {
    const url = EffectUtil.GetEffectUrl(EffectUtil.ENUM_TYPE_OTHER, mark);
    LoadMgr.LoadAnimation(`${url}/stand/stand`, owner, LoadPriority_Preload);
  }
}

/** An effect that the server puts on the map's ground, as where a great blow will fall. */
export class SceneEffect extends SceneActiveObject {
  override Init(): void {
    super.Init();
    this.name = 'SceneEffect';
    this.oShadow.visible = false;
  }

  override SetDataWithBean({ effectId, effectModelId, x, y }: EffectInfo): void {
    this.oSid = effectId;
    this.nGid = effectId.toGID();
    this.setPosition(x, -y);
    this.oBottomContainer.addChild(SkillEffect.Create(effectModelId, EffectUtil.ENUM_TYPE_OTHER, false));
  }
}
