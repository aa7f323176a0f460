import { ParticleVariance } from './particleVariance';
import { XmlElement } from './xmlElement';

/** OpenGL's blend factors: ZERO, ONE, and SRC_COLOR to ONE_MINUS_DST_COLOR. */
const IsBlendFactor = (code: number): boolean => code === 0 || code === 1 || (code >= 0x300 && code <= 0x307);

/** Throws if a value is infinite, since the effect might never end. */
function CheckFinite(tag: string, text: string, ...values: number[]): void {
  if (values.some((value) => Math.abs(value) === Number.POSITIVE_INFINITY))
    throw new Error(`${tag} "${text}" is not finite`);
}

/** Reads the elements of a particle configuration. Each has its value in its first attribute, whatever its name. */
export const ParseUtil = {
  NODE_NAME_EMITER: 'particleEmitterConfig',
  NODE_TEXTURE: 'particleTexture',
  NODE_EMITTERNAME: 'emitterName',

  GetXmlParser: (text: string): XmlElement => XmlElement.Parse(text),

  /** The texture of every emitter, null when one has none. */
  GetAllTexturePath(text: string): string[] | null {
    try {
      const emitters = ParseUtil.GetXmlParser(text).FindAll(ParseUtil.NODE_NAME_EMITER);
      return emitters.map((emitter) => ParseUtil.GetXmlNodeValue(emitter, ParseUtil.NODE_TEXTURE));
    } catch {
      return null;
    }
  },

  GetXmlNodeValue(element: XmlElement, tag: string): string {
    const value = element.Find(tag)?.attributes.values().next().value;
    if (value === undefined) throw new Error(`${tag} is missing`);
    return value;
  },

  GetXmlNodeAttrValue: (element: XmlElement, name: string): string | undefined => element.attributes.get(name),

  GetStringValue: (element: XmlElement, tag: string): string => ParseUtil.GetXmlNodeValue(element, tag),

  GetFloatValue(element: XmlElement, tag: string): number {
    const text = ParseUtil.GetXmlNodeValue(element, tag);
    const value = Number.parseFloat(text);
    CheckFinite(tag, text, value);
    return value;
  },

  /** Decimal, or hexadecimal after "0x". */
  GetIntValue(element: XmlElement, tag: string): number {
    const text = ParseUtil.GetXmlNodeValue(element, tag);
    return Number.parseInt(text, /^\s*[+-]?0x/i.test(text) ? 16 : 10);
  },

  GetParticleVariance(element: XmlElement, tag: string, valueType?: number, lifeType?: number): ParticleVariance {
    const text = ParseUtil.GetXmlNodeValue(element, tag);
    const variance = new ParticleVariance(text, valueType, lifeType);
    for (const { fLife, x, y, z, w } of variance.GetList()) CheckFinite(tag, text, fLife, x, y, z, w);
    return variance;
  },

  GetBlendFunc(code: number): number {
    if (!IsBlendFactor(code)) throw new Error(`unsupported blending function: ${code}`);
    return code;
  },

  HasTextureAtlas: (element: XmlElement): boolean =>
    element.FindAll('TextureAtlas').some((atlas) => atlas.Find('SubTexture')),
};
