import { MAnimationObject } from '#engine/animation/animationObject';
import { MDirection } from '#engine/common/mDirection';
import { ToolMap } from '#engine/common/toolMap';
import { ToolBase } from '#engine/tool/toolBase';
import { TimerUtil } from '#engine/utils/timerUtil';
import { EnumResline } from '#game/data/enumResline';
import { fadeIn, fadeOut } from '#platform/action';
import type { Node } from '#platform/node';
import { SceneObjUtil } from '../scene/sceneObjUtil';

/** The dragon's place behind the player, by the player's direction, in pixels to the right and down. */
const OFFSETS = [
  [0, 60],
  [-100, 60],
  [-100, -40],
  [-100, -110],
  [0, -110],
  [100, -110],
  [100, -40],
  [100, 60],
] as const;

// Distances from that place, in pixels:
/** Farther away the dragon begins to follow. */
const minFollowPx = 250;
/** Nearer than this it stops. */
const stopPx = 5;
/** Farther away it is put in its place at once. */
const maxFollowPx = 600;

/** In seconds. */
const fadeSeconds = 1;

interface FollowedPlayer extends Node {
  nCurDirection: number;
}

/** A player's talisman (法器): it floats behind the player, and is hidden from time to time. */
export class DragonEffect extends MAnimationObject {
  static readonly OFFSETS = OFFSETS;
  _modelId!: number;
  _isMoving!: boolean;
  // Timers; 0 if they don't run.
  /** Runs while the dragon is visible and follows the player. */
  _timeId!: number;
  showTimeId!: number;
  hideTimeId!: number;

  constructor(private _player: FollowedPlayer | null) {
    super();
  }

  override Init(): void {
    super.Init();
    this.name = 'DragonEffect';
    this._modelId = 0;
    this._isMoving = false;
    this._timeId = this.showTimeId = this.hideTimeId = 0;
    this.opacity = 0;
  }

  private get _facing(): number {
    const direction = this._player?.nCurDirection;
    return MDirection.IsValid(direction) ? direction! : MDirection.DOWN;
  }

  SetModelId(modelId: number): void {
    if (modelId !== this._modelId) {
      this._modelId = modelId;
      const url = SceneObjUtil.GetSceneReslineUrl(EnumResline.DRAGON, modelId, 0);
      this.SetResUrlBase(url);
      if (url) this.DoAction('stand', this._facing);
      else {
        this.ClearCCAnimation();
        this.frame = null;
      }
    }
    this.ShowEffect();
  }

  ShowEffect(): void {
    if (!this._timeId) {
      this._timeId = TimerUtil.TimeUpdate(this.OnFrame, this);
      this.hideTimeId = TimerUtil.SetTimeout(this, this.HideEffect, ToolBase.RamdonRangeInt(3000, 8000));
    }
    this._StopTimer('showTimeId');
    this._JumpToPlayer();
    this._FadeTo(true);
  }

  HideEffect(): void {
    if (this._timeId) {
      this._StopTimer('_timeId');
      this._FadeTo(false);
      this.showTimeId = TimerUtil.SetTimeout(this, this.ShowEffect, ToolBase.RamdonRangeInt(8000, 15000));
    }
    this._StopTimer('hideTimeId');
  }

  private _StopTimer(name: '_timeId' | 'showTimeId' | 'hideTimeId'): void {
    if (this[name]) TimerUtil.ClearTimeUpdate(this[name]);
    this[name] = 0;
  }

  private _fadeAction: ReturnType<typeof fadeIn> | null = null;

  private _FadeTo(isIn: boolean): void {
    this.stopAction(this._fadeAction);
    this._fadeAction = this.runAction(isIn ? fadeIn(fadeSeconds) : fadeOut(fadeSeconds));
  }

  private _JumpToPlayer(): void {
    if (!this._player) return;
    const facing = this._facing;
    this.SetDirection(facing);
    this.setPosition(this._player.x + OFFSETS[facing][0], this._player.y - OFFSETS[facing][1]);
    this._isMoving = false;
  }

  OnFrame(): void {
    const player = this._player;
    if (!player) return;
    const [right, down] = OFFSETS[this._facing];
    const x = player.x + right;
    const y = player.y - down;
    const dx = x - this.x;
    const dy = y - this.y;
    const distance = Math.max(Math.abs(dx), Math.abs(dy));
    if (!this._isMoving) {
      if (distance < minFollowPx) return;
      this._isMoving = true;
    }
    if (distance < stopPx) this._isMoving = false;
    if (distance > maxFollowPx) {
      this._JumpToPlayer();
      return;
    }
    this.SetDirection(ToolMap.CalcDirByAngle(this.x, this.y, x, y));
    this.setPosition(this.x + dx * this.GetSpeedRatio(Math.abs(dx)), this.y + dy * this.GetSpeedRatio(Math.abs(dy)));
  }

  /**
   * Returns the share of the remaining distance that the dragon covers in one frame. It grows near the end, so that the
   * dragon comes to rest.
   */
  GetSpeedRatio(dis: number): number {
    let ratio = 0.05;
    if (dis < 1000) ratio += (1000 - dis) * 0.00001;
    if (dis < 50) ratio += (50 - dis) * 0.0001;
    if (dis < 10) ratio += (10 - dis) * 0.003;
    return ratio;
  }

  protected override release(): void {
    super.release();
    this._player = null;
    for (const name of ['_timeId', 'showTimeId', 'hideTimeId'] as const) this._StopTimer(name);
  }
}
