import { HashMap } from '#engine/common/hashMap';
import type { SceneMonster } from '#game/base/scene/obj/sceneMonster';
import { Mgr } from '#game/main/mgr';

export class MonsterModMgr {
  /** The first boss list since the login has not come yet. */
  isFirst = true;
  /** Ids of the followed world bosses, until the next list of bosses. */
  careList: string[] | null = null;
  /** The followed bosses of the villains' valley; true until their record has come. */
  readonly erenguV4BossList = new HashMap<object | true>();
  readonly erenguV10BossList = new HashMap<object | true>();

  ClickSceneMonster(monster: SceneMonster): void {
    if (!monster.IsDeadState()) Mgr.map.SelTarget(monster);
  }
}
