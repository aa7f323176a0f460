import { EnumEmitColor } from './particleEnums';
import type { ParticleExt } from './particleExt';
import { ParticleVariance } from './particleVariance';

const { V_COLOR, V_PERCENT, L_LIFEPER } = ParticleVariance;
const { E_COLOR_STANDER, E_COLOR_RANDOM, E_COLOR_NEXTKEY, E_ALPHA_STANDER, E_ALPHA_RANDOM } = EnumEmitColor;

/** "key:value" for each entry, joined by "@". */
const Entries = (text: string): Map<string, string> =>
  new Map(text.split('@').map((entry) => entry.split(':') as [string, string]));

/** Where a life stands among keyframes that are run through so many times. */
const Cycle = (times: number, life: number): number => (times * life) % 1;

/** Which colour and opacity a particle has. */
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
    const color = Entries(colorText);
    const alpha = Entries(alphaText);
    const Whole = (text: string | undefined) => Number.parseInt(text ?? '0', 10) || 0;
    this._oColor = new ParticleVariance(color.get('color') ?? '0,255,255,255', V_COLOR, L_LIFEPER);
    this._iColorSource = Whole(color.get('colorSource'));
    this._iColorData = Whole(color.get('colorBindData'));
    this._iColorKeyCount = color.has('colorBindData') ? Math.max(1, this._iColorData) : 0;
    this._iColorLastIndex = 0;
    this._oAlpha = new ParticleVariance(alpha.get('alpha') ?? '0,100', V_PERCENT, L_LIFEPER);
    this._iAlphaSource = Whole(alpha.get('alphaSource'));
    this._iAlphaData = Whole(alpha.get('alphaBindData'));
  }

  /** Chance and key colours choose once, at birth. */
  DoParticleColor(p: ParticleExt, i: number, life: number): void {
    if (life === 0 || this._iColorSource === E_COLOR_STANDER) this._Color(p, i, life);
    if (life === 0 || this._iAlphaSource === E_ALPHA_STANDER) this._Alpha(p, i, life);
  }

  private _Color(p: ParticleExt, i: number, life: number): void {
    const { _oColor: color, _iColorData: data } = this;
    const list = color.GetList();
    if (this._iColorSource === E_COLOR_STANDER) {
      if (life === 0 || (data !== 0 && list.length > 1)) p.color[i] = color.ToColor(Cycle(data, life)).ToRgb();
    } else if (this._iColorSource === E_COLOR_RANDOM) {
      const chance = Math.random();
      const chosen = data === 0 ? color.LifeToVariance(chance) : list[Math.floor(chance * list.length)];
      p.color[i] = chosen.ToColor().ToRgb();
    } else if (this._iColorSource === E_COLOR_NEXTKEY) p.color[i] = list[this._iColorLastIndex].ToColor().ToRgb();
  }

  private _Alpha(p: ParticleExt, i: number, life: number): void {
    const { _oAlpha: alpha, _iAlphaData: data } = this;
    if (this._iAlphaSource === E_ALPHA_STANDER) p.alpha[i] = alpha.ToValue(Cycle(data, life)) * 255;
    else if (this._iAlphaSource === E_ALPHA_RANDOM) {
      const chance = Math.random();
      const list = alpha.GetList();
      p.alpha[i] = 255 * (data === 0 ? alpha.ToValue(chance) : list[Math.floor(chance * list.length)].x);
    }
  }

  /** After each batch of births. */
  DecCount(): void {
    if (this._iColorSource !== E_COLOR_NEXTKEY || --this._iColorKeyCount > 0) return;
    this._iColorLastIndex = (this._iColorLastIndex + 1) % this._oColor.GetList().length;
    this._iColorKeyCount = this._iColorData;
  }
}
