import { Byte } from './particleColorArgb';
import { EnumEmitColor, maxParticles } from './particleEnums';
import { type ParticleExt, scratch } from './particleExt';
import { ParticleVariance, type ParticleVarianceItem } from './particleVariance';

const { V_COLOR, V_PERCENT, L_LIFEPER } = ParticleVariance;
const { E_COLOR_STANDER, E_COLOR_RANDOM, E_COLOR_NEXTKEY, E_ALPHA_STANDER, E_ALPHA_RANDOM } = EnumEmitColor;

/** "key:value" for each entry, joined by "@". */
const ParseEntries = (text: string): Map<string, string> =>
  new Map(text.split('@').map((entry) => entry.split(':') as [string, string]));

/** A random keyframe, or with `isKey` 0 a random value between them. */
const RandomItem = (values: ParticleVariance, isKey: number): ParticleVarianceItem => {
  const list = values.GetList();
  return isKey ? list[Math.floor(Math.random() * list.length)] : values.LifeToVariance(Math.random());
};

const repeatedLifeBuffer = new Float32Array(maxParticles);

/** Positions between 0 and 1 in keyframes that are repeated `times` times over each particle's life. */
function RepeatLives(times: number, from: number, to: number): Float32Array {
  if (times === 1) return scratch.lifeBefore;
  for (let i = from; i < to; i++) repeatedLifeBuffer[i] = (times * scratch.lifeBefore[i]) % 1;
  return repeatedLifeBuffer;
}

/** Sets the colour and opacity of particles. */
export class ColorProxy {
  _oColor!: ParticleVariance;
  _iColorSource = 0;
  _iColorData = 0;
  /** Batches left before the next key colour. */
  _iColorKeyCount = 0;
  _iColorLastIndex = 0;
  _oAlpha!: ParticleVariance;
  _iAlphaSource = 0;
  _iAlphaData = 0;

  ParseConfig(colorText: string, alphaText: string): void {
    const color = ParseEntries(colorText);
    const alpha = ParseEntries(alphaText);
    const ParseWhole = (text: string | undefined) => Number.parseInt(text ?? '0', 10) || 0;
    this._oColor = new ParticleVariance(color.get('color') ?? '0,255,255,255', V_COLOR, L_LIFEPER);
    this._iColorSource = ParseWhole(color.get('colorSource'));
    this._iColorData = ParseWhole(color.get('colorBindData'));
    this._iColorKeyCount = color.has('colorBindData') ? Math.max(1, this._iColorData) : 0;
    this._iColorLastIndex = 0;
    this._oAlpha = new ParticleVariance(alpha.get('alpha') ?? '0,100', V_PERCENT, L_LIFEPER);
    this._iAlphaSource = ParseWhole(alpha.get('alphaSource'));
    this._iAlphaData = ParseWhole(alpha.get('alphaBindData'));
  }

  /** Called at a particle's birth. Random and key colours are only chosen here. */
  DoBirthColor(p: ParticleExt, i: number): void {
    const { _oColor: color, _oAlpha: alpha } = this;
    const { _iColorSource: source } = this;
    if (source === E_COLOR_STANDER) p.color[i] = color.ToColor(0).ToRgb();
    else if (source === E_COLOR_RANDOM) p.color[i] = RandomItem(color, this._iColorData).ToColor().ToRgb();
    else if (source === E_COLOR_NEXTKEY) p.color[i] = color.GetList()[this._iColorLastIndex].ToColor().ToRgb();
    if (this._iAlphaSource === E_ALPHA_STANDER) p.alpha[i] = alpha.ToValue(0) * 255;
    else if (this._iAlphaSource === E_ALPHA_RANDOM) p.alpha[i] = RandomItem(alpha, this._iAlphaData).x * 255;
  }

  /** Called in every step, for colours that change over a particle's life. */
  DoParticleColor({ color, alpha }: ParticleExt, from: number, to: number): void {
    const { x, y, z } = scratch;
    const { _oColor: colors, _iColorData: colorRepeats, _oAlpha: alphas, _iAlphaData: alphaRepeats } = this;
    if (this._iColorSource === E_COLOR_STANDER && colorRepeats !== 0 && colors.GetList().length > 1) {
      const lives = RepeatLives(colorRepeats, from, to);
      colors.ToValues(lives, x, from, to, 1);
      colors.ToValues(lives, y, from, to, 2);
      colors.ToValues(lives, z, from, to, 3);
      for (let i = from; i < to; i++) color[i] = (Byte(x[i]) << 16) | (Byte(y[i]) << 8) | Byte(z[i]);
    }
    if (this._iAlphaSource === E_ALPHA_STANDER && alphaRepeats !== 0 && alphas.GetList().length > 1) {
      alphas.ToValues(RepeatLives(alphaRepeats, from, to), x, from, to);
      for (let i = from; i < to; i++) alpha[i] = x[i] * 255;
    }
  }

  /** Called after each batch of births. */
  DecCount(): void {
    if (this._iColorSource !== E_COLOR_NEXTKEY || --this._iColorKeyCount > 0) return;
    this._iColorLastIndex = (this._iColorLastIndex + 1) % this._oColor.GetList().length;
    this._iColorKeyCount = this._iColorData;
  }
}
