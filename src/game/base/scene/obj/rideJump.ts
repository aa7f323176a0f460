import { EnumDefaultResType } from '#engine/animation/animationDefine';
import { MAnimationObject } from '#engine/animation/animationObject';
import { MDirection } from '#engine/common/mDirection';
import { TimerUtil } from '#engine/utils/timerUtil';
import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import { moveBy } from '#platform/action';
import { SceneObjUtil } from '../sceneObjUtil';
import type { ScenePlayer } from './scenePlayer';

const leapMs = 1000;
const leapHeightPx = 150;
/** The old mount runs away for this long. */
const runOffMs = 500;
/** Below all figures: the rider may run up the map while the mount stays behind. */
const mountZ = -1;

/** The rider's animation during the leap. */
export const rideLeapAction = 'jump2';

/** The leap onto a mount that comes running, or off one that runs away. */
export class RideJump {
  private elapsedMs = 0;
  private mount: MAnimationObject | null = null;
  isLeaping = false;

  constructor(private readonly player: ScenePlayer) {}

  private CreateMount(url: string, x: number, y: number): MAnimationObject {
    const { player } = this;
    const mount = new MAnimationObject();
    mount.SetResUrlBase(url);
    mount.setPosition(player.x + x, player.y + y);
    mount.z = mountZ;
    mount.visible = !player.GetHide();
    mount.DoAction('walk', player.GetCurDirection(), EnumDefaultResType.NONE);
    Mgr.sceneLayer.AddMiddle(mount);
    return mount;
  }

  private get offset() {
    return MDirection.HORSE_DIS[this.player.GetCurDirection()];
  }

  StartLeap(model: number): void {
    const { player, offset } = this;
    this.RemoveMount();
    if (player.sHorseResUrlDown) {
      const oldMount = this.CreateMount(player.sHorseResUrlDown, 0, 0);
      oldMount.runAction(moveBy(runOffMs / 1000, -offset.x, -offset.y));
      TimerUtil.SetTimeout(oldMount, oldMount.Dispose, runOffMs);
    }
    if (model > 0) {
      const art = SceneObjUtil.GetSceneReslineId(EnumResline.HORSE, null, model);
      this.mount = this.CreateMount(SceneObjUtil.GetSceneReslineUrl(EnumResline.HORSE, art, 1), offset.x, offset.y);
      player.SetCantSetState(true);
    } else {
      player.RefreshResline(EnumResline.HORSE);
      player.RefreshShowBody();
    }
    player.oAnimGroup?.DoAction(rideLeapAction);
    this.elapsedMs = 0;
    this.isLeaping = true;
  }

  OnFrame(now: number): void {
    if (!this.isLeaping) return;
    this.elapsedMs += now - TimerUtil._lastTime;
    const { player, mount, offset } = this;
    const share = this.elapsedMs / leapMs;
    if (share >= 1) {
      player.SimulateJumpEnd();
      return;
    }
    player.SetObjectHeightPos(Math.sin(Math.PI * share) * leapHeightPx);
    mount?.setPosition(player.x + offset.x * (1 - share), player.y + offset.y * (1 - share));
  }

  /** True if the leap led onto a mount, false if it led off one. */
  EndLeap(): boolean {
    const hadMount = this.mount !== null;
    this.isLeaping = false;
    this.elapsedMs = 0;
    this.RemoveMount();
    return hadMount;
  }

  private RemoveMount(): void {
    this.mount?.Dispose();
    this.mount = null;
  }
}
