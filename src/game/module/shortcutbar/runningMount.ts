import { EnumDefaultResType } from '#engine/animation/animationDefine';
import { MAnimationObject } from '#engine/animation/animationObject';
import { TimerUtil } from '#engine/utils/timerUtil';
import type { SceneMainPlayer } from '#game/base/scene/obj/sceneMainPlayer';
import { SceneObjUtil } from '#game/base/scene/sceneObjUtil';
import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import { moveTo } from '#platform/action';
import type { Point } from '#platform/point';

const runSeconds = 0.8;
const cellPx = 50;

/** Shows the mount running to the landing point while its rider jumps. */
export function ShowMountRunningTo(player: SceneMainPlayer, landingPoint: Point): void {
  const modelId = SceneObjUtil.GetSceneReslineId(EnumResline.HORSE, player, player.nHorseModelId);
  const mount = new MAnimationObject();
  mount.SetResUrlBase(SceneObjUtil.GetSceneReslineUrl(EnumResline.HORSE, modelId, 1));
  mount.setPosition(player.x, player.y);
  mount.z = player.z - 1;
  mount.DoAction('walk', player.GetCurDirection(), EnumDefaultResType.NONE);
  Mgr.sceneLayer.AddMiddle(mount);
  mount.runAction(moveTo(runSeconds, (landingPoint.x + 0.5) * cellPx, -(landingPoint.y + 0.5) * cellPx));
  TimerUtil.SetTimeout(mount, mount.Dispose, runSeconds * 1000);
}
