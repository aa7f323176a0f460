import { Byte } from './particleColorArgb';
import { EnumEmitColor, maxParticles } from './particleEnums';
import { type ParticleExt, scratch } from './particleExt';
import { ParticleVariance, type ParticleVarianceItem } from './particleVariance';

const { V_COLOR, V_PERCENT, L_LIFEPER } = ParticleVariance;
const { E_COLOR_STANDER, E_COLOR_RANDOM, E_COLOR_NEXTKEY, E_ALPHA_STANDER, E_ALPHA_RANDOM } = EnumEmitColor;

/** Parses entries of the form "key:value", joined by "@". */
const ParseEntries = (text: string): Map<string, string> =>
  new Map(text.split('@').map((entry) => entry.split(':') as [string, string]));

/** Returns a random keyframe. If `bindData` is 0, it may also be a value between two keyframes. */
const RandomItem = (values: ParticleVariance, bindData: number): ParticleVarianceItem => {
  const list = values.GetList();
  return bindData ? list[Math.floor(Math.random() * list.length)] : values.LifeToVariance(Math.random());
};

const repeatedLifeBuffer = new Float32Array(maxParticles);

/**
 * Returns for each particle how far it is in its keyframes, from 0 to 1, if they are repeated `times` times in its
 * life. This is where they were before the step: at its end the share may be 1, which `% 1` would make the beginning.
 */
function KeyframeProgressOf(times: number, from: number, to: number): Float32Array {
  if (times === 1) return scratch.lifeBefore;
  for (let i = from; i < to; i++) repeatedLifeBuffer[i] = (times * scratch.lifeBefore[i]) % 1;
  return repeatedLifeBuffer;
}

/** Sets the colour and opacity of particles from keyframes. */
export class ColorProxy {
  _oColor!: ParticleVariance;
  /** `E_COLOR_…` of `EnumEmitColor`. */
  _iColorSource = 0;
  /**
   * Its meaning depends on `_iColorSource`. `E_COLOR_STANDER`: how often the keyframes are repeated in a particle's
   * life, 0 for the first keyframe only. `E_COLOR_RANDOM`: 0 also allows colours between keyframes. `E_COLOR_NEXTKEY`:
   * how many batches of births get the same keyframe.
   */
  _iColorData = 0;
  /** `E_COLOR_NEXTKEY`: batches of births left before the next keyframe. 0 means the same as 1. */
  _iColorKeyCount = 0;
  /** `E_COLOR_NEXTKEY`: index of the current keyframe. */
  _iColorLastIndex = 0;
  _oAlpha!: ParticleVariance;
  /** `E_ALPHA_…` of `EnumEmitColor`. */
  _iAlphaSource = 0;
  /** As `_iColorData`, for `_iAlphaSource`. */
  _iAlphaData = 0;

  ParseConfig(colorText: string, alphaText: string): void {
    const color = ParseEntries(colorText);
    const alpha = ParseEntries(alphaText);
    const ParseWhole = (text: string | undefined) => Number.parseInt(text ?? '0', 10) || 0;
    // Without texts, particles are white and opaque.
    this._oColor = new ParticleVariance(color.get('color') ?? '0,255,255,255', V_COLOR, L_LIFEPER);
    this._iColorSource = ParseWhole(color.get('colorSource'));
    this._iColorData = ParseWhole(color.get('colorBindData'));
    this._iColorKeyCount = this._iColorData;
    this._iColorLastIndex = 0;
    this._oAlpha = new ParticleVariance(alpha.get('alpha') ?? '0,100', V_PERCENT, L_LIFEPER);
    this._iAlphaSource = ParseWhole(alpha.get('alphaSource'));
    this._iAlphaData = ParseWhole(alpha.get('alphaBindData'));
  }

  /** Sets the colour and opacity with which particle `i` is born. */
  DoBirthColor(p: ParticleExt, i: number): void {
    const { _oColor: color, _iColorSource: source, _oAlpha: alpha } = this;
    if (source === E_COLOR_STANDER) p.color[i] = color.ToColor(0).ToRgb();
    else if (source === E_COLOR_RANDOM) p.color[i] = RandomItem(color, this._iColorData).ToColor().ToRgb();
    else if (source === E_COLOR_NEXTKEY) p.color[i] = color.GetList()[this._iColorLastIndex].ToColor().ToRgb();
    if (this._iAlphaSource === E_ALPHA_STANDER) p.alpha[i] = alpha.ToValue(0) * 255;
    else if (this._iAlphaSource === E_ALPHA_RANDOM) p.alpha[i] = RandomItem(alpha, this._iAlphaData).x * 255;
  }

  /** Updates colours and opacities that change over a particle's life. Called in every step. */
  DoParticleColor({ color, alpha }: ParticleExt, from: number, to: number): void {
    const { x: red, y: green, z: blue } = scratch;
    const { _oColor: colors, _iColorData: colorRepeats, _oAlpha: alphas, _iAlphaData: alphaRepeats } = this;
    if (this._iColorSource === E_COLOR_STANDER && colorRepeats !== 0 && colors.GetList().length > 1) {
      const progress = KeyframeProgressOf(colorRepeats, from, to);
      // The last argument is the colour's part: red, green or blue.
      colors.ToValues(progress, red, from, to, 1);
      colors.ToValues(progress, green, from, to, 2);
      colors.ToValues(progress, blue, from, to, 3);
      for (let i = from; i < to; i++) color[i] = (Byte(red[i]) << 16) | (Byte(green[i]) << 8) | Byte(blue[i]);
    }
    if (this._iAlphaSource === E_ALPHA_STANDER && alphaRepeats !== 0 && alphas.GetList().length > 1) {
      alphas.ToValues(KeyframeProgressOf(alphaRepeats, from, to), scratch.x, from, to);
      for (let i = from; i < to; i++) alpha[i] = scratch.x[i] * 255;
    }
  }

  /** Counts a batch of births, and goes on to the next keyframe of `E_COLOR_NEXTKEY` after the last of its batches. */
  DecCount(): void {
    if (this._iColorSource !== E_COLOR_NEXTKEY || --this._iColorKeyCount > 0) return;
    this._iColorLastIndex = (this._iColorLastIndex + 1) % this._oColor.GetList().length;
    this._iColorKeyCount = this._iColorData;
  }
}
