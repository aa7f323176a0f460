/** How a picture's colours meet those behind it: by name, or by a pair of factors from `blendOf`. */
export type BlendMode = 'normal' | 'add' | 'multiply' | 'screen' | 'none' | `${number},${number}`;

const one = 1;
const sourceAlpha = 0x302;
const oneMinusSourceAlpha = 0x303;

/** The renderer looks its blend modes up here too: factors for colour and alpha. */
export const factorPairs: Record<string, [number, number, number, number]> = {};

/** By the numbers that OpenGL gives the factors. Pictures have their alpha multiplied in already. */
export function blendOf(source: number, destination: number): BlendMode {
  const factor = source === sourceAlpha ? one : source;
  if (factor === one && destination === oneMinusSourceAlpha) return 'normal';
  if (factor === one && destination === one) return 'add';
  return factorsOf(factor, destination);
}

/** The factors as they are, for a program whose colours don't have their alpha multiplied in. */
export function factorsOf(source: number, destination: number): BlendMode {
  const name: BlendMode = `${source},${destination}`;
  factorPairs[name] = [source, destination, one, oneMinusSourceAlpha];
  return name;
}
