import { EnumDefaultResType } from '#engine/animation/animationDefine';
import { MAnimationObject } from '#engine/animation/animationObject';
import { TimerUtil } from '#engine/utils/timerUtil';
import type { SceneMainPlayer } from '#game/base/scene/obj/sceneMainPlayer';
import { SceneObjUtil } from '#game/base/scene/sceneObjUtil';
import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import { moveTo } from '#platform/action';
import type { Point } from '#platform/point';

const seconds = 0.8;
const cellSize = 50;

/** While its rider leaps it runs along, to where he lands. */
export function RunAlong(player: SceneMainPlayer, cell: Point): void {
  const art = SceneObjUtil.GetSceneReslineId(EnumResline.HORSE, player, player.nHorseModelId);
  const mount = new MAnimationObject();
  mount.SetResUrlBase(SceneObjUtil.GetSceneReslineUrl(EnumResline.HORSE, art, 1));
  mount.setPosition(player.x, player.y);
  mount.z = player.z - 1;
  mount.DoAction('walk', player.GetCurDirection(), EnumDefaultResType.NONE);
  Mgr.sceneLayer.AddMiddle(mount);
  mount.runAction(moveTo(seconds, (cell.x + 0.5) * cellSize, -(cell.y + 0.5) * cellSize));
  TimerUtil.SetTimeout(mount, mount.Dispose, seconds * 1000);
}
