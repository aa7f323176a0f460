import { TimerUtil } from '#engine/utils/timerUtil';
import type { Program } from '#platform/program';
import { winSize } from '#platform/winSize';
import { Programs } from './programs';

/** A post-processing effect: a shader, and its values as they change with time. */
export abstract class PostEffect {
  isActive = false;
  abstract readonly program: Program;

  /** Switches the effect on or off, and resets it. */
  Active(active: boolean): void {
    this.isActive = active;
  }

  OnFrame(): void {}

  OnWinResize(_w: number, _h: number): void {}

  /** Passes the current values to the shader. */
  SetUniforms(): void {}
}

/** An effect that changes in steps, every `interval` milliseconds. */
abstract class SteppedEffect extends PostEffect {
  lastTime = 0;
  protected interval = 100;

  override Active(active: boolean): void {
    super.Active(active);
    this.lastTime = 0;
  }

  override OnFrame(): void {
    const now = TimerUtil.GetTimer();
    this.lastTime ||= now;
    if (now - this.lastTime <= this.interval) return;
    this.lastTime = now;
    this.Step();
  }

  protected abstract Step(): void;
}

/** Turns the picture brown, like an old photograph. */
export class EffectSpecia extends SteppedEffect {
  readonly program = Programs.GetSpeciaProgram();
  degree = 0;

  override Active(active: boolean): void {
    super.Active(active);
    this.degree = 0;
  }

  protected override Step(): void {
    this.degree = Math.min(1, this.degree + 0.1);
  }

  override SetUniforms(): void {
    this.program.set('u_degree', this.degree);
  }
}

export class EffectGray extends PostEffect {
  readonly program = Programs.GetGrayScaleProgram();
}

/** Switches between the negative and the normal picture. */
export class EffectNegative extends SteppedEffect {
  readonly program = Programs.GetNegativeProgram();
  bIsNegative = true;
  protected override interval = 200;

  override Active(active: boolean): void {
    super.Active(active);
    this.bIsNegative = true;
  }

  protected override Step(): void {
    this.bIsNegative = !this.bIsNegative;
  }
}

/** A flickering glow. */
export class EffectGlowFilter extends SteppedEffect {
  readonly program = Programs.GetGlowFilterProgram();
  fTime = 0;

  constructor(interval = 50) {
    super();
    this.interval = interval;
  }

  override Active(active: boolean): void {
    super.Active(active);
    this.fTime = 0;
  }

  protected override Step(): void {
    this.fTime += 0.1;
  }

  override SetUniforms(): void {
    this.program.set('u_time', this.fTime);
  }
}

/** Darkens everything around one point. */
export class EffectPointLight extends SteppedEffect {
  readonly program = Programs.GetPointLightProgram();
  fRadius = 100;
  /** 1 for a spotlight, which leaves a little light everywhere. */
  renderIdx = 0;
  fIsSpot = 0;
  /** In shares of the picture, from its upper left corner. */
  readonly lightPos = new Float32Array([0.45, 0.35]);
  readonly textureSize = new Float32Array([winSize.width, winSize.height]);

  override Active(active: boolean): void {
    super.Active(active);
    this.fRadius = 100;
    this.renderIdx = this.fIsSpot = 0;
  }

  override OnFrame(): void {
    super.OnFrame();
    this.fIsSpot = this.renderIdx === 1 ? 1 : 0;
  }

  protected override Step(): void {
    this.fRadius = this.renderIdx ? 400 : 480;
  }

  override OnWinResize(w: number, h: number): void {
    this.textureSize.set([w, h]);
  }

  override SetUniforms(): void {
    this.program.set('u_radius', this.fRadius);
    this.program.set('u_spot', this.fIsSpot);
    this.program.set('u_lightPosition', this.lightPos);
    this.program.set('u_textureSize', this.textureSize);
  }
}

/** Distorts the picture, as if seen through water. */
export class EffectWave extends PostEffect {
  readonly program = Programs.GetWaveFullProgram();
  fTime = 0;
  activeTime = 0;
  readonly resolution = new Float32Array([winSize.width, winSize.height]);

  override Active(active: boolean): void {
    super.Active(active);
    this.activeTime = TimerUtil.GetTimer();
    this.fTime = 0;
  }

  override OnFrame(): void {
    const now = TimerUtil.GetTimer();
    this.fTime += (now - this.activeTime) / 1000;
    this.activeTime = now;
  }

  override OnWinResize(w: number, h: number): void {
    this.resolution.set([w, h]);
  }

  override SetUniforms(): void {
    this.program.set('resolution', this.resolution);
    this.program.set('time', this.fTime);
  }
}

/** Makes bright parts shine. A pass of its own extracts them. */
export class EffectBloom extends PostEffect {
  readonly brightPartsProgram = Programs.GetLightExtractionProgram();
  readonly program = Programs.GetBloomBlendTextureProgram();
  /** Threshold, intensity of the glow and of the picture, and the saturation of both. */
  readonly defaultParam: readonly number[] = [0.25, 1, 1, 1, 1];
  readonly usedParam = [...this.defaultParam];
  /** 1 raises both intensities in steps, 2 both saturations; beyond a limit they begin again at 1. 0 is the default. */
  renderIdx = 0;
  lastT = 0;

  override Active(active: boolean): void {
    super.Active(active);
    this.lastT = this.renderIdx = 0;
  }

  TakeParam(): readonly number[] {
    return this.usedParam;
  }

  private _ResetParams(): void {
    for (let i = 0; i < this.usedParam.length; i++) this.usedParam[i] = this.defaultParam[i];
  }

  override OnFrame(): void {
    const mode = this.renderIdx % 3;
    if (!mode) {
      this._ResetParams();
      return;
    }
    const now = TimerUtil.GetTimer();
    if (!this.lastT) {
      this.lastT = now;
      this._ResetParams();
    }
    if (now - this.lastT <= 100) return;
    this.lastT = now;
    const [firstParam, step, limit] = mode === 1 ? [1, 0.5, 15] : [3, 0.1, 2.8];
    for (let i = firstParam; i < firstParam + 2; i++) {
      this.usedParam[i] += step;
      if (this.usedParam[i] > limit) this.usedParam[i] = 1;
    }
  }

  override SetUniforms(): void {
    const [threshold, bloom, base, bloomSaturation, baseSaturation] = this.usedParam;
    this.brightPartsProgram.set('u_bloomThreshold', threshold);
    this.program.set('u_BloomIntensity', bloom);
    this.program.set('u_BaseIntensity', base);
    this.program.set('u_BloomSaturation', bloomSaturation);
    this.program.set('u_BaseSaturation', baseSaturation);
  }
}
