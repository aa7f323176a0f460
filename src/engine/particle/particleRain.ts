/*
 * Lets waves of drops fall around the player for as long as it plays. A timer calls _DropWave at a
 * fixed interval; each drop comes from a pool or is newly made, gets its random place and look,
 * and runs an action that ends by returning it to the pool. Settings changed through the setters
 * hold for the drops started afterwards and are reset by the next start, so they must be set after
 * PlayRain or PlaySnow.
 */
import { DisplayObject } from '#engine/common/displayObject';
import { MCachePool } from '#engine/common/mCachePool';
import { TimerUtil } from '#engine/utils/timerUtil';
import { call, fadeOut, moveBy, sequence } from '#platform/action';
import type { Node } from '#platform/node';
import type { Point } from '#platform/point';
import { frameCache } from '#platform/spriteFrame';
import { winSize } from '#platform/winSize';

const waveIntervalSeconds = 0.3;
const fadeSeconds = 0.1;

/** Each start resets the settings to these. */
const defaultSettings = {
  dropsPerWave: 50,
  maxScale: 1,
  scaleSpread: 0.5,
  minFallSeconds: 0.8,
  fallSecondsSpread: 0.5,
  maxOpacity: 255,
  opacitySpread: 50,
  windDriftPx: 20,
};

/** Rain or snow around the main player: waves of drops that fall by one window's height, and come again. */
export class ParticleRain {
  private _frameName = '';
  private _timeKey = 0;
  private _isPlaying = false;
  /**
   * A copy, since the setters write to it and the defaults must stay as they are.
   */
  private readonly _settings = { ...defaultSettings };
  private readonly _pool = new MCachePool<DisplayObject>();

  constructor(
    private readonly _player: () => Point | null,
    private readonly _addToLayer: (drop: Node) => void,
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
    // A second start is ignored; it would otherwise lose the key of the running timer.
    if (this._isPlaying) return;
    Object.assign(this._settings, defaultSettings);
    this._frameName = frameName;
    this._timeKey = TimerUtil.TimeUpdate(this._DropWave, this, waveIntervalSeconds);
    this._isPlaying = true;
  }

  /** Drops that are in the air finish their fall. */
  StopPlay(): void {
    if (this._isPlaying) TimerUtil.ClearTimeUpdate(this._timeKey);
    this._isPlaying = false;
  }

  /** How far drops drift to the right while they fall. */
  SetWind(wind = this._settings.windDriftPx): void {
    // Unlike the setters below, this one accepts 0, because only an omitted value keeps the
    // current wind.
    this._settings.windDriftPx = wind;
  }

  SetLive(seconds?: number, spread?: number): void {
    // Here 0 counts as omitted: SetLive(0, 1) changes only the spread.
    this._settings.minFallSeconds = seconds || this._settings.minFallSeconds;
    this._settings.fallSecondsSpread = spread || this._settings.fallSecondsSpread;
  }

  SetOpacityVar(spread?: number): void {
    this._settings.opacitySpread = spread || this._settings.opacitySpread;
  }

  SetScaleVar(spread?: number): void {
    this._settings.scaleSpread = spread || this._settings.scaleSpread;
  }

  SetCountRange(drops?: number): void {
    this._settings.dropsPerWave = drops || this._settings.dropsPerWave;
  }

  private _DropWave(): void {
    // Read once, so the whole wave falls around the same point even if the player moves on.
    const player = this._player();
    // There is no player while the map changes.
    if (player) for (let i = 0; i < this._settings.dropsPerWave; i++) this._StartDrop(player);
  }

  private _StartDrop({ x, y }: Point): void {
    const { width, height } = winSize;
    const set = this._settings;
    const drop = this._GainDrop();
    // A pooled drop still has the picture, place and zero opacity of its last fall, so everything
    // is set anew.
    drop.frame = frameCache.get(this._frameName);
    drop.z = 1;
    // Up to 0.75 window widths to either side, and from the player's height up to 1.5 window
    // heights above.
    drop.setPosition(x + (Math.random() - 0.5) * 1.5 * width, y + Math.random() * 1.5 * height);
    // The default wind of 20 gives -10. Subtracting from 0 yields a plain 0 without wind, where a
    // minus sign would give -0.
    drop.rotation = 0 - set.windDriftPx / 2;
    // By default the scale lies between 0.5 and 1, and the opacity between 205 and 255.
    drop.scale = set.maxScale - set.scaleSpread * Math.random();
    drop.opacity = set.maxOpacity - set.opacitySpread * Math.random();
    // Recycling must come last, since a pooled drop can be handed out again at once.
    drop.runAction(
      sequence(
        moveBy(set.minFallSeconds + set.fallSecondsSpread * Math.random(), set.windDriftPx, -height),
        fadeOut(fadeSeconds),
        call(() => this._pool.Recycle(drop)),
      ),
    );
  }

  /** Pooled drops stay invisible in their layer. If that was destroyed, so were they. */
  private _GainDrop(): DisplayObject {
    let drop = this._pool.Gain();
    // Destroyed drops are thrown away until a usable one turns up or the pool is empty.
    while (drop?.destroyed) drop = this._pool.Gain();
    if (drop) return drop;
    const newDrop = new DisplayObject();
    // Only new drops are added; a pooled one is still in its layer.
    this._addToLayer(newDrop);
    return newDrop;
  }
}
