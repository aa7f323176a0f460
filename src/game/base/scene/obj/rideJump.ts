import { EnumDefaultResType } from '#engine/animation/animationDefine';
import { MAnimationObject } from '#engine/animation/animationObject';
import { MDirection } from '#engine/common/mDirection';
import { TimerUtil } from '#engine/utils/timerUtil';
import { EnumResline } from '#game/data/enumResline';
import { Mgr } from '#game/main/mgr';
import { moveBy } from '#platform/action';
import { SceneObjUtil } from '../sceneObjUtil';
import type { ScenePlayer } from './scenePlayer';

const length = 1000;
const height = 150;
const runOff = 500;
/** Under everybody: its rider may run up the map, past the row where it was left. */
const order = -1;

/** What the rider plays meanwhile. */
export const rideLeap = 'jump2';

/** The leap onto a mount that comes running, or off one that runs away. */
export class RideJump {
  private passed = 0;
  private mount: MAnimationObject | null = null;
  isRunning = false;

  constructor(private readonly player: ScenePlayer) {}

  private Mount(url: string, x: number, y: number): MAnimationObject {
    const { player } = this;
    const mount = new MAnimationObject();
    mount.SetResUrlBase(url);
    mount.setPosition(player.x + x, player.y + y);
    mount.z = order;
    mount.visible = !player.GetHide();
    mount.DoAction('walk', player.GetCurDirection(), EnumDefaultResType.NONE);
    Mgr.sceneLayer.AddMiddle(mount);
    return mount;
  }

  private get offset() {
    return MDirection.HORSE_DIS[this.player.GetCurDirection()];
  }

  Begin(model: number): void {
    const { player, offset } = this;
    this.DropMount();
    if (player.sHorseResUrlDown) {
      const old = this.Mount(player.sHorseResUrlDown, 0, 0);
      old.runAction(moveBy(runOff / 1000, -offset.x, -offset.y));
      TimerUtil.SetTimeout(old, old.Dispose, runOff);
    }
    if (model > 0) {
      const art = SceneObjUtil.GetSceneReslineId(EnumResline.HORSE, null, model);
      this.mount = this.Mount(SceneObjUtil.GetSceneReslineUrl(EnumResline.HORSE, art, 1), offset.x, offset.y);
      player.SetCantSetState(true);
    } else {
      player.RefreshResline(EnumResline.HORSE);
      player.RefreshShowBody();
    }
    player.oAnimGroup?.DoAction(rideLeap);
    this.passed = 0;
    this.isRunning = true;
  }

  OnFrame(now: number): void {
    if (!this.isRunning) return;
    this.passed += now - TimerUtil._lastTime;
    const { player, mount, offset } = this;
    const share = this.passed / length;
    if (share >= 1) {
      player.SimulateJumpEnd();
      return;
    }
    player.SetObjectHeightPos(Math.sin(Math.PI * share) * height);
    mount?.setPosition(player.x + offset.x * (1 - share), player.y + offset.y * (1 - share));
  }

  /** Whether a mount had come, which the player sits on now. */
  End(): boolean {
    const hadMount = this.mount !== null;
    this.isRunning = false;
    this.passed = 0;
    this.DropMount();
    return hadMount;
  }

  private DropMount(): void {
    this.mount?.Dispose();
    this.mount = null;
  }
}
