/** A picture's pixels, with four bytes each. */
export interface Picture {
  width: number;
  height: number;
  data: Uint8ClampedArray;
}

/** Differences up to this level, of 255, are invisible. */
const maxInvisibleLevel = 6;

/** Averages each value with those beside it, `step` values before and after. */
function blurAlong(values: Float32Array, step: number): Float32Array {
  const blurred = new Float32Array(values.length);
  for (let i = step; i < values.length - step; i++) blurred[i] = (values[i - step] + values[i] + values[i + step]) / 3;
  return blurred;
}

/**
 * Returns how much an eye sees each pixel differ, from 0 to 1. Nine pixels are averaged first: there the errors of a
 * compressed picture cancel out, while a line that has moved by a pixel remains. Brightness counts more than color.
 */
export function findVisibleDifference(before: Picture, now: Picture): Float32Array {
  const length = before.width * before.height;
  const [red, green, blue] = [0, 1, 2].map((channel) => {
    const differences = new Float32Array(length);
    for (let i = 0, at = channel; i < length; i++, at += 4) differences[i] = now.data[at] - before.data[at];
    return blurAlong(blurAlong(differences, 1), before.width);
  });
  return red.map((_, i) => {
    const brightness = 0.3 * red[i] + 0.59 * green[i] + 0.11 * blue[i];
    const level = Math.hypot(brightness, 0.4 * (red[i] - brightness), 0.4 * (blue[i] - brightness));
    return Math.max(0, level - maxInvisibleLevel) / 255;
  });
}

const noiseBlockPx = 16;

/** Removes from a difference the strongest noise in each block of pixels and those around it. */
function removeNoise(difference: Float32Array, noise: Float32Array, width: number): Float32Array {
  const columns = Math.ceil(width / noiseBlockPx) + 2;
  const blockOf = (i: number) =>
    (Math.floor(i / width / noiseBlockPx) + 1) * columns + Math.floor((i % width) / noiseBlockPx) + 1;
  const strongest = new Float32Array(blockOf(noise.length - 1) + columns + 2);
  const around = [-columns - 1, -columns, -columns + 1, -1, 0, 1, columns - 1, columns, columns + 1];
  for (let i = 0; i < noise.length; i++) {
    if (!noise[i]) continue;
    const block = blockOf(i);
    for (const step of around) strongest[block + step] = Math.max(strongest[block + step], noise[i]);
  }
  return difference.map((value, i) => Math.max(0, value - strongest[blockOf(i)]));
}

/** A photo of the earlier state, and one of the present state. */
export type Pair = [before: Picture, now: Picture];

/**
 * Returns what differs in both pairs, less the noise: what their earlier photos differ by. An animal that walks about is
 * hardly ever at the same place in both.
 */
export function findLastingDifference(first: Pair, second: Pair): Float32Array {
  const [difference, repeatedDifference] = [findVisibleDifference(...first), findVisibleDifference(...second)];
  const lasting = difference.map((value, i) => Math.min(value, repeatedDifference[i]));
  return removeNoise(lasting, findVisibleDifference(first[0], second[0]), first[0].width);
}

/**
 * Returns how much two pictures differ: the number of pixels that would have to turn from black to white to look as
 * different. Weak differences count little, however many there are.
 */
export function measureDifference(difference: Float32Array): number {
  let sum = 0;
  for (const value of difference) sum += value * value;
  return sum;
}
