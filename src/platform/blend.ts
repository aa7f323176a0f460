/** How a picture is blended with what is behind it: by name, or by a pair of factors from `blendOf`. */
export type BlendMode = 'normal' | 'add' | 'multiply' | 'screen' | 'none' | `${number},${number}`;

const factorOne = 1;
const sourceAlpha = 0x302;
const oneMinusSourceAlpha = 0x303;

/** Additional blend modes of the renderer: source and destination factor for the colour, then for alpha. */
export const blendFactors: Record<string, [number, number, number, number]> = {};

/** The blend mode for two OpenGL factors. Textures are premultiplied, so SRC_ALPHA becomes ONE for the source. */
export function blendOf(source: number, destination: number): BlendMode {
  const factor = source === sourceAlpha ? factorOne : source;
  if (factor === factorOne && destination === oneMinusSourceAlpha) return 'normal';
  if (factor === factorOne && destination === factorOne) return 'add';
  return unpremultipliedBlendOf(factor, destination);
}

/** Keeps the factors as they are, for shaders whose colours aren't premultiplied. */
export function unpremultipliedBlendOf(source: number, destination: number): BlendMode {
  const name: BlendMode = `${source},${destination}`;
  blendFactors[name] = [source, destination, factorOne, oneMinusSourceAlpha];
  return name;
}
