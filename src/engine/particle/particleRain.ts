import { DisplayObject } from '#engine/common/displayObject';
import { MCachePool } from '#engine/common/mCachePool';
import { TimerUtil } from '#engine/utils/timerUtil';
import { call, fadeOut, moveBy, sequence } from '#platform/action';
import type { Node } from '#platform/node';
import type { Point } from '#platform/point';
import { frameCache } from '#platform/spriteFrame';
import { winSize } from '#platform/winSize';

const waveSeconds = 0.3;
const fadeSeconds = 0.1;

/** The settings with which each start begins. */
const weather = {
  nCount: 50,
  fScale: 1,
  fScaleVar: 0.5,
  fLive: 0.8,
  fLiveVar: 0.5,
  nOpacity: 255,
  nOpacityVar: 50,
  nWind: 20,
};

/** Rain or snow around the main player: waves of drops that fall by one window's height, and come again. */
export class ParticleRain {
  private _frameName = '';
  private _timeKey = 0;
  private _isPlaying = false;
  private readonly _set = { ...weather };
  private readonly _pool = new MCachePool<DisplayObject>();

  constructor(
    private readonly _player: () => Point | null,
    private readonly _addDrop: (drop: Node) => void,
  ) {
    this._pool.SetSize(100);
  }

  PlayRain(): void {
    this._Play('public/weather/rain.png');
  }

  PlaySnow(): void {
    this._Play('public/weather/snow.png');
  }

  private _Play(frameName: string): void {
    if (this._isPlaying) return;
    Object.assign(this._set, weather);
    this._frameName = frameName;
    this._timeKey = TimerUtil.TimeUpdate(this._Wave, this, waveSeconds);
    this._isPlaying = true;
  }

  /** Drops that are in the air finish their fall. */
  StopPlay(): void {
    if (this._isPlaying) TimerUtil.ClearTimeUpdate(this._timeKey);
    this._isPlaying = false;
  }

  /** How far drops drift to the right while they fall. */
  SetWind(wind = this._set.nWind): void {
    this._set.nWind = wind;
  }

  SetLive(seconds?: number, spread?: number): void {
    this._set.fLive = seconds || this._set.fLive;
    this._set.fLiveVar = spread || this._set.fLiveVar;
  }

  SetOpacityVar(spread?: number): void {
    this._set.nOpacityVar = spread || this._set.nOpacityVar;
  }

  SetScaleVar(spread?: number): void {
    this._set.fScaleVar = spread || this._set.fScaleVar;
  }

  SetCountRange(drops?: number): void {
    this._set.nCount = drops || this._set.nCount;
  }

  private _Wave(): void {
    const player = this._player();
    // There is no player while the map changes.
    if (player) for (let i = 0; i < this._set.nCount; i++) this._Drop(player);
  }

  private _Drop({ x, y }: Point): void {
    const { width, height } = winSize;
    const set = this._set;
    const drop = this._GainDrop();
    drop.frame = frameCache.get(this._frameName);
    drop.z = 1;
    drop.setPosition(x + (Math.random() - 0.5) * 1.5 * width, y + Math.random() * 1.5 * height);
    drop.rotation = 0 - set.nWind / 2;
    drop.scale = set.fScale - set.fScaleVar * Math.random();
    drop.opacity = set.nOpacity - set.nOpacityVar * Math.random();
    drop.runAction(
      sequence(
        moveBy(set.fLive + set.fLiveVar * Math.random(), set.nWind, -height),
        fadeOut(fadeSeconds),
        call(() => this._pool.Recycle(drop)),
      ),
    );
  }

  /** Pooled drops stay invisible in their layer. If that was destroyed, so were they. */
  private _GainDrop(): DisplayObject {
    let drop = this._pool.Gain();
    while (drop?.destroyed) drop = this._pool.Gain();
    if (drop) return drop;
    const fresh = new DisplayObject();
    this._addDrop(fresh);
    return fresh;
  }
}
