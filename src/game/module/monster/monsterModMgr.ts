import type { SceneMonster } from '#game/base/scene/obj/sceneMonster';
import { Mgr } from '#game/main/mgr';

export class MonsterModMgr {
  /** The first boss list since the login has not come yet. */
  isFirst = true;

  ClickSceneMonster(monster: SceneMonster): void {
    if (!monster.IsDeadState()) Mgr.map.SelTarget(monster);
  }
}
