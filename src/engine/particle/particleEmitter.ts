/*
 * Runs one particle effect: it reads a configuration, creates particles when they are due, ages
 * and moves them, and has them drawn. OnFrame drives it: particles already alive are advanced
 * first, then new ones are added and brought up to the present, then the render node is updated.
 * Live particles fill the first numParticles places of shared arrays, so an index is no lasting
 * identity. UpdateParticles fills the scratch arrays that the proxies for colour and movement work
 * with. Nothing is emitted before Start.
 */
import type { Rect } from '#platform/point';
import type { Texture } from '#platform/texture';
import { ColorProxy } from './colorProxy';
import { CreateEmitProxy, type EmitterPointProxy } from './emitProxies';
import { GravityProxy, RadialProxy } from './moveProxies';
import { ParseUtil } from './parseUtil';
import { ParticleEmitterRender } from './particleEmitterRender';
import { EnumMoveProxy, maxParticles } from './particleEnums';
import { ParticleExt, scratch } from './particleExt';
import { ParseConfig, type ParticleProperty } from './particleProperty';
import type { ParticleVariance } from './particleVariance';
import { StarlingAtlas } from './starlingAtlas';
import type { XmlElement } from './xmlElement';

/**
 * Doubling from 128 arrives exactly at the limit of 16,384.
 */
const initialCapacity = 128;
const secondsPerPreFrame = 0.06;
/**
 * Used both for a particle's size at birth and for its scale when drawn, so neither reaches 0 or
 * goes below it.
 */
const minSize = 0.1;
/**
 * OnFrame doesn't count down an emitter with this life span.
 */
const endlessLife = Number.MAX_VALUE;

/** How a particle is rotated. */
const EnumAngleMode = { FIXED: 0, RANDOM: 1, EMIT: 2, PATH: 3 } as const;

/** A random number from -amount to amount. */
const RandomSpread = (amount: number): number => (amount === 0 ? 0 : amount * (2 * Math.random() - 1));

/** A setting at a moment of the emitter's life, with its random spread. */
const RandomValue = (life: number, value: ParticleVariance, spread: ParticleVariance): number =>
  value.ToValue(life) + RandomSpread(spread.ToValue(life));

/** The angle of a movement, counter-clockwise from the right. */
function _CalMoveRotaion(dx: number, dy: number): number {
  const angle = Math.atan2(dy, dx);
  // Makes negative angles positive, so (1, -1) gives 7π/4 instead of -π/4. Straight down is left
  // at -π/2. No movement at all gives 0.
  return angle < 0 && dx !== 0 ? angle + Math.PI * 2 : angle;
}

/** Creates particles and moves them, and calls back when the last one is gone. */
export class ParticleEmitter {
  readonly config: ParticleProperty;
  readonly name: string;
  readonly particles = new ParticleExt(initialCapacity);
  /** For an animated particle, its frames in their order. */
  readonly atlasFrames: { region: Rect; frame: Rect }[] | null = null;
  readonly particleRegion: Rect;
  readonly isRotateX: boolean;
  readonly turnX: boolean;
  readonly turnY: boolean;
  readonly blendFactorSource: number;
  readonly blendFactorDestination: number;
  readonly renderNode: ParticleEmitterRender;
  /** Number of live particles. They come first in `particles`. */
  numParticles = 0;
  emitterX = 0;
  emitterY = 0;
  emitRotateZAngle = 0;
  /**
   * Seconds left to emit; 0 before Start and after Stop.
   */
  private _fEmitLife = 0;
  private _fEmitRate = 0;
  /** Above 0, particles are due. */
  private _fFrameTime: number;
  private _fCompleteCallBack: ((emitter: ParticleEmitter) => void) | null = null;
  private readonly _emitProxy: EmitterPointProxy;
  private readonly _moveProxy: GravityProxy | RadialProxy;
  private readonly _colorProxy = new ColorProxy();
  private readonly _angleMode: number;
  /** The angle, the width of the range of random angles, or what is added to the direction of the movement. */
  private readonly _angleParameter: number;
  /** The least random angle. */
  private readonly _minRandomAngle: number;

  constructor(
    element: XmlElement,
    readonly texture: Texture,
  ) {
    const config = ParseConfig(element);
    this.config = config;
    this.name = config.emitterName;
    this.turnX = config.particleTurnX;
    this.turnY = config.particleTurnY;
    this.isRotateX = config.emitterRotateXAxis;
    this.blendFactorSource = config.emitterBlendFuncSource;
    this.blendFactorDestination = config.emitterBlendFuncDestination;
    this.particleRegion = { x: 0, y: 0, width: texture.width, height: texture.height };
    // In this setting, fLife holds the kind of rotation rather than a moment of life, and x and y
    // are its parameters.
    const angle = config.particleAngle.LifeToVariance(0);
    this._angleMode = angle.fLife;
    this._angleParameter = angle.x;
    this._minRandomAngle = angle.y;
    // A head start. A setting of 10 gives 0.6 seconds, so at 100 batches per second a first step
    // of 0.016 has 62 due. NaN counts as 0.
    this._fFrameTime = secondsPerPreFrame * (config.emitterPreFrame || 0);
    this._colorProxy.ParseConfig(config.particleColor, config.particleAlpha);
    this._emitProxy = CreateEmitProxy(config);
    this._moveProxy = config.emitterMoveProxy === EnumMoveProxy.E_GRAVITY ? new GravityProxy() : new RadialProxy();
    if (ParseUtil.HasTextureAtlas(element)) {
      const atlas = new StarlingAtlas(element);
      this.atlasFrames = atlas.GetNames().map((name) => ({
        region: atlas.GetRegion(name)!,
        frame: atlas.GetFrame(name)!,
      }));
    }
    // Comes last because the render node is handed this emitter, whose configuration, region and
    // frames are set by now.
    this.renderNode = new ParticleEmitterRender(this, texture);
  }

  get isEmitting(): boolean {
    return this._fEmitLife > 0;
  }

  /** Seconds since the start; always 0 for an emitter without an end. */
  get life(): number {
    return this.config.emitterLifeSpan - this._fEmitLife;
  }

  get emitRate(): number {
    return this._fEmitRate;
  }

  SetCompleteCallBack(callback: (emitter: ParticleEmitter) => void): void {
    this._fCompleteCallBack = callback;
  }

  Start(): void {
    // Leaves live particles and the time already due alone, so the head start isn't given again on
    // a restart.
    this._fEmitLife = this.config.emitterLifeSpan;
  }

  /** Removes all particles at once. */
  Stop(): void {
    this._fEmitLife = 0;
    this.numParticles = 0;
    this.renderNode.show(0);
  }

  OnFrame(dt: number): void {
    const { config, life } = this;
    // The rate is drawn anew in each step. The lower limit of 0 keeps a large spread from
    // producing a negative interval.
    this._fEmitRate = Math.max(
      0,
      config.emitterEmitRate.ToValue(life) + RandomSpread(config.emitterEmitRateVariance.ToValue(life)),
    );
    this.emitRotateZAngle += config.emitterRotateZAxisSpeed * dt * 10;
    // Has to come before emitting: new particles are brought up to date when they are added, and
    // would otherwise be moved twice in their first step.
    this._StepParticles(dt);
    if (this._fEmitLife > 0 && this._fEmitRate > 0) this._EmitParticles(dt);
    // Counted down after emitting, so the step in which the time runs out still emits.
    if (this._fEmitLife !== endlessLife) this._fEmitLife = Math.max(0, this._fEmitLife - dt);
    this.renderNode.PostStep();
    // Holds before Start and after Stop too, and again in each later step, so the callback has to
    // cope with repeated calls. It comes last, so it may dispose of the emitter.
    if (this.numParticles === 0 && this._fEmitLife === 0) this._fCompleteCallBack?.(this);
  }

  private _StepParticles(dt: number): void {
    const { particles } = this;
    const { currentTime, totalTime } = particles;
    for (let i = 0; i < this.numParticles; ) {
      // A dead particle is replaced by the last live one, and i stays put because that one has to
      // be checked as well. With 3 alive and index 0 dead, particle 2 moves to 0 and the count
      // becomes 2. A particle that reaches its end is still drawn once, since it is removed in the
      // following step.
      if (currentTime[i] < totalTime[i]) i++;
      else if (--this.numParticles > i) particles.CopyParticle(this.numParticles, i);
    }
    this.UpdateParticles(0, this.numParticles, dt);
  }

  private _EmitParticles(dt: number): void {
    const interval = 1 / this._fEmitRate;
    const points = this._emitProxy.GetNumPoint();
    // With particleSingle, a batch begins only when no particle is left. The limit is checked
    // between batches, so a batch of several points is still completed.
    const limit = this.config.particleSingle ? 1 : maxParticles;
    this._fFrameTime += dt;
    // The births are limited as well, since particles without a life span don't count in `numParticles`.
    for (let births = 0; this._fFrameTime > 0 && this.numParticles < limit && births < maxParticles; births += points) {
      for (let point = 0; point < points; point++) this._AddParticle(point);
      this._colorProxy.DecCount();
      // Lowered after the batch, because _AddParticle takes the remaining time as the age of a new
      // particle. At an interval of 0.01 and 0.016 seconds due, the first batch is 0.016 old and
      // the second 0.006.
      this._fFrameTime -= interval;
    }
    // Particles for which there was no room aren't created later.
    if (this._fFrameTime > 0) this._fFrameTime -= Math.ceil(this._fFrameTime / interval) * interval;
  }

  private _AddParticle(point: number): void {
    const { particles, numParticles: i } = this;
    // A batch can reach the limit halfway, so each particle is checked, not just each batch.
    if (i === maxParticles) return;
    if (i === particles.capacity) particles.Reserve(i * 2);
    this._colorProxy.DoBirthColor(particles, i);
    this.InitAParticle(i, point);
    // The place at i counts only once numParticles has grown, so a particle without a life span is
    // simply overwritten by the next. The negated comparison catches NaN too.
    if (!(particles.totalTime[i] > 0)) return;
    // Brings the particle from the moment it was due to the present. If that is longer than its
    // life, it ends up at its last moment and is removed in the next step.
    this.UpdateParticles(i, i + 1, this._fFrameTime);
    this.numParticles++;
  }

  /** Sets all values of a new particle at index `i`. */
  InitAParticle(i: number, point: number): void {
    const { config, particles: p, life } = this;
    p.currentTime[i] = 0;
    // Set before the rest, since the change of radius below and the share of life in
    // UpdateParticles are divided by it.
    p.totalTime[i] = Math.max(
      0,
      RandomValue(life, config.emitterParticleLifeSpan, config.emitterParticleLifeSpanVariance),
    );
    if (!(p.totalTime[i] > 0)) return;

    if (this.atlasFrames) {
      const { length } = this.atlasFrames;
      const first = config.particleTextureAtlasStartFrame;
      // -1 picks a random frame; a number outside the atlas falls back to frame 0.
      p.frameNum[i] = first === -1 ? Math.floor(Math.random() * length) : first > 0 && first < length ? first : 0;
    }

    // Has to run before the start position and the angle are computed, as both use the offsets
    // written here.
    this._emitProxy.InitParticle(p, i, point, life);
    p.emitRotateZAngle[i] = this.emitRotateZAngle;
    p.emitX[i] = this.emitterX;
    p.emitY[i] = this.emitterY;
    p.startX[i] = this.emitterX + p.emitterOffX[i];
    p.startY[i] = this.emitterY + p.emitterOffY[i];
    // The offset setting moves the particle but not its start. The start remains the centre for
    // radial acceleration and spirals.
    p.x[i] = p.startX[i] + RandomValue(life, config.emitterXOffset, config.emitterXOffsetVariance);
    p.y[i] = p.startY[i] + RandomValue(life, config.emitterYOffset, config.emitterYOffsetVariance);

    const width = Math.max(minSize, RandomValue(life, config.emitterWidth, config.emitterWidthVariance));
    p.startWidht[i] = width;
    // Reuses the width, including its random part, where a second draw would make the particle
    // uneven.
    p.startHeight[i] = config.particleHeightWidth
      ? width
      : Math.max(minSize, RandomValue(life, config.emitterHeight, config.emitterHeightVariance));
    p.visibility[i] = config.emitterVisibility.ToValue(life);

    // The direction is relative to the line from the emitter to the birth point, so with angle 0
    // particles fly outward: one born at (0, -20) gets -π/2. At the emitter itself, nothing is
    // added.
    const angle =
      RandomValue(life, config.emitterAngle, config.emitterAngleVariance) +
      _CalMoveRotaion(p.emitterOffX[i], p.emitterOffY[i]);
    const speed = RandomValue(life, config.emitterSpeed, config.emitterSpeedVariance);
    p.rotation[i] = this._StartRotation(angle);
    p.rotationSpeed[i] = 10 * RandomValue(life, config.emitterRotation, config.emitterRotationVariance);
    p.velocityX[i] = speed * Math.cos(angle);
    p.velocityY[i] = speed * Math.sin(angle);
    p.gravityX[i] = RandomValue(life, config.emitterGravityX, config.emitterGravityXVariance);
    p.gravityY[i] = RandomValue(life, config.emitterGravityY, config.emitterGravityYVariance);
    p.radialAcceleration[i] = RandomValue(
      life,
      config.emitterRadialAcceleration,
      config.emitterRadialAccelerationVariance,
    );
    p.tangentialAcceleration[i] = RandomValue(
      life,
      config.emitterTangentialAcceleration,
      config.emitterTangentialAccelerationVariance,
    );

    p.emitRadius[i] = RandomValue(life, config.emitterMaxRadius, config.emitterMaxRadiusVariance);
    const endRadius = RandomValue(life, config.emitterMinRadius, config.emitterMinRadiusVariance);
    // A constant change per second, which brings the radius to its end value just as the life
    // ends: from 100 to 0 in 2 seconds is -50.
    p.emitRadiusDelta[i] = (endRadius - p.emitRadius[i]) / p.totalTime[i];
    p.emitRotation[i] = p.rotation[i];
    p.emitRotationDelta[i] = RandomValue(life, config.emitterRotatePerSecond, config.emitterRotatePerSecondVariance);
  }

  private _StartRotation(angle: number): number {
    const { FIXED, RANDOM, EMIT, PATH } = EnumAngleMode;
    if (this._angleMode === FIXED) return this._angleParameter;
    if (this._angleMode === RANDOM) return this._minRandomAngle + Math.random() * this._angleParameter;
    // Both kinds begin with the direction of flight. EMIT keeps it as the base, while PATH
    // recomputes it in UpdateParticles. An unknown kind starts at 0.
    return this._angleMode === EMIT || this._angleMode === PATH ? angle + this._angleParameter : 0;
  }

  /** Moves the particles in a range of indices by one step, each at most to the end of its life. */
  UpdateParticles(from: number, to: number, dt: number): void {
    const { particles: p, atlasFrames } = this;
    const { currentTime, totalTime, rotation, rotationSpeed } = p;
    // These arrays hold values just for the range at hand and are overwritten by the next call.
    const { lifeBefore, lifeAfter, stepSeconds, x, oldX, oldY } = scratch;
    for (let i = from; i < to; i++) {
      const total = totalTime[i];
      const age = currentTime[i];
      const isLast = dt >= total - age;
      // The last step is cut to the time left: at age 0.095 of 0.1, a step of 0.016 becomes 0.005.
      // The age is then set to the total itself, so rounding can't leave it just below and delay
      // the removal.
      stepSeconds[i] = isLast ? total - age : dt;
      lifeBefore[i] = age / total;
      currentTime[i] = isLast ? total : age + dt;
      lifeAfter[i] = currentTime[i] / total;
    }
    // Comes before the sizes, which depend on the size of the current frame.
    if (atlasFrames) this._AdvanceFrames(from, to, atlasFrames.length);
    this._UpdateSizes(from, to);
    this._colorProxy.DoParticleColor(p, from, to);

    if (this._angleMode !== EnumAngleMode.PATH) {
      this._moveProxy.DoMove(p, from, to, this);
      // scratch.x is filled only now, because DoMove may use it for gravity factors.
      this.config.particleRotationPer.ToValues(lifeBefore, x, from, to);
      for (let i = from; i < to; i++) rotation[i] += x[i] * rotationSpeed[i] * stepSeconds[i];
      return;
    }
    for (let i = from; i < to; i++) {
      // Positions are kept in arrays of their own, since DoMove may overwrite scratch.x and
      // scratch.y. The rotation then follows the way gone in this step.
      oldX[i] = p.x[i];
      oldY[i] = p.y[i];
    }
    this._moveProxy.DoMove(p, from, to, this);
    for (let i = from; i < to; i++)
      rotation[i] = _CalMoveRotaion(p.x[i] - oldX[i], p.y[i] - oldY[i]) + this._angleParameter;
  }

  private _UpdateSizes(from: number, to: number): void {
    const { config, particleRegion, atlasFrames } = this;
    const { scaleX, scaleY, startWidht, startHeight, frameNum } = this.particles;
    const { lifeBefore, x: widthFactors, y } = scratch;
    // For equal sides, both names refer to one array, so the height follows the width and its own
    // curve isn't read.
    const heightFactors = config.particleHeightWidth ? widthFactors : y;
    config.particleWidthPer.ToValues(lifeBefore, widthFactors, from, to);
    if (heightFactors !== widthFactors) config.particleHeightPer.ToValues(lifeBefore, heightFactors, from, to);
    let { width, height } = particleRegion;
    for (let i = from; i < to; i++) {
      // Frames can differ in size, so the scale is worked out from the current one to keep the
      // wanted size.
      if (atlasFrames) ({ width, height } = atlasFrames[frameNum[i]].frame);
      // A wanted width of 48 at factor 0.5 on a picture 24 wide gives scale 1.
      scaleX[i] = Math.max(minSize, (startWidht[i] * widthFactors[i]) / width);
      scaleY[i] = Math.max(minSize, (startHeight[i] * heightFactors[i]) / height);
    }
  }

  private _AdvanceFrames(from: number, to: number, frames: number): void {
    const { frameNum, frameTime } = this.particles;
    const framesPerSecond = Math.max(0, this.config.particleTextureAtlasFPS || 0);
    for (let i = from; i < to; i++) {
      // Keeps the fraction of a frame for the next step. At 30 frames per second, a step of 0.05
      // seconds gives 1.5: one frame on, 0.5 kept; the next gives 2 and goes on two. The remainder
      // makes the sequence repeat.
      const passed = frameTime[i] + scratch.stepSeconds[i] * framesPerSecond;
      frameNum[i] = (frameNum[i] + Math.floor(passed)) % frames;
      frameTime[i] = passed % 1;
    }
  }

  Dispose(): void {
    // Stop still uses the render node, so it has to come before destroy.
    this.Stop();
    this._fCompleteCallBack = null;
    this.renderNode.destroy();
  }
}
