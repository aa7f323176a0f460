import type { SceneActiveObject } from '#game/base/scene/obj/sceneActiveObject';
import type { SceneBaseObject } from '#game/base/scene/obj/sceneBaseObject';
import { Mgr } from '#game/main/mgr';
import { MapUnheeded } from './mapUnheeded';

/** The object that the player has selected. The panel at the top shows its head, HP and buffs. */
export class MapTarget extends MapUnheeded {
  /** Id of the selected object; 0: none. */
  nCurtargetgid = 0;
  /** False if the player hasn't chosen it: it was the nearest monster, or has hit the player. */
  isTargetChosen = false;

  SelTarget(target: SceneBaseObject | null, isChosen = true): void {
    const previousTargetGid = this.nCurtargetgid;
    if (previousTargetGid && previousTargetGid !== target?.nGid) {
      this.nCurtargetgid = 0;
      this.isTargetChosen = false;
      Mgr.player.roleHeadPanel?.SetTarget(null);
    }
    if (!target) return;
    this.nCurtargetgid = target.nGid;
    this.isTargetChosen ||= isChosen;
    if (isChosen) Mgr.mainPlayer?.oCtrlAutoFight?.refusedTargetGids.delete(target.nGid);
    Mgr.player.roleHeadPanel?.SetTarget(target);
  }

  /** Called before an object leaves the scene. */
  CheckTargetOnRemove(object: SceneBaseObject): void {
    if (object.nGid === this.nCurtargetgid) this.SelTarget(null);
    Mgr.sceneObj.ForgetSelected(object.nGid);
    Mgr.mainPlayer?.oCtrlAutoFight?.CheckClearAutoLock(object.nGid);
  }

  UpdateHp(object: SceneActiveObject): void {
    if (object.nGid === this.nCurtargetgid) Mgr.player.roleHeadPanel?.UpdateTargetHp(object);
  }

  UpdateBuff(object: SceneActiveObject): void {
    if (object.nGid === this.nCurtargetgid) Mgr.player.roleHeadPanel?.UpdateTargeBuff(object);
  }
}
