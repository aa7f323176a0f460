import { TimerUtil } from '#engine/utils/timerUtil';
import type { Program } from '#platform/program';
import { winSize } from '#platform/winSize';
import { Programs } from './programs';

/** One way to change the whole picture: its values, how they go on in time, and the program that draws with them. */
export abstract class PostEffect {
  isActive = false;
  abstract readonly program: Program;

  /** Begins anew. */
  Active(active: boolean): void {
    this.isActive = active;
  }

  OnFrame(): void {}

  OnWinResize(_w: number, _h: number): void {}

  /** Tells the program the values of now. */
  Feed(): void {}
}

/** One that goes on in steps, each in the first frame after its time. */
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

/** An old photograph. */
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

  override Feed(): void {
    this.program.set('u_degree', this.degree);
  }
}

export class EffectGray extends PostEffect {
  readonly program = Programs.GetGrayScaleProgram();
}

/** Blinks. */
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

/** Light that flickers. */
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

  override Feed(): void {
    this.program.set('u_time', this.fTime);
  }
}

/** All is dark but for one place. */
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

  override Feed(): void {
    this.program.set('u_radius', this.fRadius);
    this.program.set('u_spot', this.fIsSpot);
    this.program.set('u_lightPosition', this.lightPos);
    this.program.set('u_textureSize', this.textureSize);
  }
}

/** Everything lies under water. */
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

  override Feed(): void {
    this.program.set('resolution', this.resolution);
    this.program.set('time', this.fTime);
  }
}

/** What is bright shines. It takes a pass of its own to find that. */
export class EffectBloom extends PostEffect {
  readonly bright = Programs.GetLightExtractionProgram();
  readonly program = Programs.GetBloomBlendTextureProgram();
  /** Threshold, intensity of the light and of the picture, and how colourful each is. */
  readonly defaultParam: readonly number[] = [0.25, 1, 1, 1, 1];
  readonly usedParam = [...this.defaultParam];
  /** 1 grows too bright, 2 loses its colours, over and over. */
  renderIdx = 0;
  lastT = 0;

  override Active(active: boolean): void {
    super.Active(active);
    this.lastT = this.renderIdx = 0;
  }

  TakeParam(): readonly number[] {
    return this.usedParam;
  }

  private _Reset(): void {
    for (let i = 0; i < this.usedParam.length; i++) this.usedParam[i] = this.defaultParam[i];
  }

  override OnFrame(): void {
    const mode = this.renderIdx % 3;
    if (!mode) {
      this._Reset();
      return;
    }
    const now = TimerUtil.GetTimer();
    if (!this.lastT) {
      this.lastT = now;
      this._Reset();
    }
    if (now - this.lastT <= 100) return;
    this.lastT = now;
    const [first, step, most] = mode === 1 ? [1, 0.5, 15] : [3, 0.1, 2.8];
    for (let i = first; i < first + 2; i++) {
      this.usedParam[i] += step;
      if (this.usedParam[i] > most) this.usedParam[i] = 1;
    }
  }

  override Feed(): void {
    const [threshold, bloom, base, bloomSaturation, baseSaturation] = this.usedParam;
    this.bright.set('u_bloomThreshold', threshold);
    this.program.set('u_BloomIntensity', bloom);
    this.program.set('u_BaseIntensity', base);
    this.program.set('u_BloomSaturation', bloomSaturation);
    this.program.set('u_BaseSaturation', baseSaturation);
  }
}
