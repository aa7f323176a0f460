/*
 * Decides where new particles begin, as offsets from the emitter. CreateEmitProxy picks a shape
 * from the configuration and passes the configuration on; the emitter then asks GetNumPoint for
 * the size of a batch and calls InitParticle once per point, which writes emitterOffX and
 * emitterOffY at the particle's index. Lengths and radii are read at the emitter's age, so a shape
 * can change while it emits.
 */
import { EnumEmitProxy } from './particleEnums';
import type { ParticleExt } from './particleExt';
import type { ParticleProperty } from './particleProperty';
import type { ParticleVariance } from './particleVariance';

/** Half of the integer part, rounded down. */
export const HalfRoundedDown = (value: number): number => value >> 1;

/** Where particles begin, relative to the emitter. In this class, at the emitter itself. */
export class EmitterPointProxy {
  /** Number of fixed points; 0, or NaN from an unreadable setting, for random positions. */
  protected _fixedPointCount = 0;

  SetInitData(_config: ParticleProperty): void {}

  /** Places particle `i` at point `point` of the batch. `life` is the emitter's age in seconds. */
  InitParticle(_particles: ParticleExt, _i: number, _point: number, _life: number): void {}

  /** Particles are born in batches, one on each point. */
  GetNumPoint(): number {
    return this._fixedPointCount || 1;
  }
}

export class EmitterLineProxy extends EmitterPointProxy {
  private _oLineLength!: ParticleVariance;

  override SetInitData(config: ParticleProperty): void {
    this._oLineLength = config.emiterLineLength;
    // A negative count becomes 0, but NaN passes through Math.max. Both are falsy, so both lead to
    // random positions and batches of one.
    this._fixedPointCount = Math.max(0, config.emitterPointW);
  }

  override InitParticle({ emitterOffX, emitterOffY }: ParticleExt, i: number, point: number, life: number): void {
    const length = this._oLineLength.ToValue(life);
    const share =
      this._fixedPointCount > 1 ? point / (this._fixedPointCount - 1) : this._fixedPointCount ? 0 : Math.random();
    // Centres the line on the emitter. With length 100 and 5 points, point 1 has share 0.25 and
    // lands at 25 - 50 = -25. A single point has share 0 and skips the shift, or it would sit at
    // the left end.
    emitterOffX[i] = length * share - (this._fixedPointCount === 1 ? 0 : HalfRoundedDown(length));
    emitterOffY[i] = 0;
  }
}

/** On the outline of an ellipse. */
export class EmitterCircleProxy extends EmitterPointProxy {
  private _oRadiusX!: ParticleVariance;
  private _oRadiusY!: ParticleVariance;

  override SetInitData(config: ParticleProperty): void {
    this._oRadiusX = config.emitterCircleRadiusX;
    this._oRadiusY = config.emitterCircleRadiusY;
    this._fixedPointCount = Math.max(0, config.emitterPointW);
  }

  override InitParticle({ emitterOffX, emitterOffY }: ParticleExt, i: number, point: number, life: number): void {
    // A radius of at least 1 keeps the divisions by the radii below finite.
    const radiusX = Math.max(1, this._oRadiusX.ToValue(life));
    const radiusY = Math.max(1, this._oRadiusY.ToValue(life));
    let x = (Math.random() * 2 - 1) * radiusX;
    let isAbove = Math.random() >= 0.5;
    if (this._fixedPointCount) {
      // Where the ray at that angle meets the outline.
      const angle = (Math.PI * 2 * point) / this._fixedPointCount;
      x = 1 / Math.hypot(1 / radiusX, Math.tan(angle) / radiusY);
      // The root above is never negative, so the left half of the outline needs its sign set here.
      if (angle >= Math.PI / 2 && angle <= Math.PI * 1.5) x = -x;
      isAbove = angle > Math.PI;
    }
    // Rounding can bring x slightly past the radius; without the lower limit the root would then
    // be NaN.
    const y = radiusY * Math.sqrt(Math.max(0, 1 - (x / radiusX) ** 2));
    emitterOffX[i] = x;
    emitterOffY[i] = isAbove ? y : -y;
  }
}

export class EmitterAreaProxy extends EmitterPointProxy {
  private _iPointXNum = 0;
  private _iPointYNum = 0;
  private _oWidth!: ParticleVariance;
  private _oHeight!: ParticleVariance;

  override SetInitData(config: ParticleProperty): void {
    this._oWidth = config.emitterAreaWidth;
    this._oHeight = config.emitterAreaHeigth;
    const { emitterPointW: columns, emitterPointH: rows } = config;
    // Written so that NaN counts as not set. With neither count set, the fixed count stays 0 and
    // positions are random; with just one, the other becomes 1, giving a single row or column.
    if (!(columns > 0 || rows > 0)) return;
    this._iPointXNum = Math.max(1, columns || 0);
    this._iPointYNum = Math.max(1, rows || 0);
    this._fixedPointCount = this._iPointXNum * this._iPointYNum;
  }

  override InitParticle({ emitterOffX, emitterOffY }: ParticleExt, i: number, point: number, life: number): void {
    const width = this._oWidth.ToValue(life);
    const height = this._oHeight.ToValue(life);
    const { _iPointXNum: columns, _iPointYNum: rows } = this;
    if (this._fixedPointCount) {
      // Points run along a row first. With 3 columns, 2 rows and an area of 100 by 60, point 4 is
      // in column 1 of row 1: 50 * 1 - 50 = 0 and 60 * 1 - 30 = 30.
      emitterOffX[i] = columns > 1 ? (width / (columns - 1)) * (point % columns) - HalfRoundedDown(width) : 0;
      emitterOffY[i] = rows > 1 ? (height / (rows - 1)) * Math.floor(point / columns) - HalfRoundedDown(height) : 0;
    } else {
      emitterOffX[i] = Math.random() * width - HalfRoundedDown(width);
      emitterOffY[i] = Math.random() * height - HalfRoundedDown(height);
    }
  }
}

export function CreateEmitProxy(config: ParticleProperty): EmitterPointProxy {
  const { E_LINE, E_CIRCLE, E_AREA } = EnumEmitProxy;
  const kinds: Record<number, typeof EmitterPointProxy> = {
    [E_LINE]: EmitterLineProxy,
    [E_CIRCLE]: EmitterCircleProxy,
    [E_AREA]: EmitterAreaProxy,
  };
  const proxy = new (kinds[config.emitterEmitProxy] ?? EmitterPointProxy)();
  // Has to come before the first InitParticle, which reads the settings stored here.
  proxy.SetInitData(config);
  return proxy;
}
