import type { Long } from '#engine/net/long';

/** The numbers of male and female portraits. The figures have the same numbers plus `firstFigure`. */
const maleFaces = [7, 2, 4, 6];
const femaleFaces = [10, 1, 3, 5];
const firstFigure = 3000;

/**
 * Returns the number of a player's portrait. It depends on the id, so that it is always the same and most players
 * differ.
 */
export function FaceOf(id: Long | null, job: number): number {
  const faces = job === 2 ? femaleFaces : maleFaces;
  return faces[(id?.lValue ?? 0) % faces.length];
}

export const FaceUrl = (face: number): string => `other/haoyou/face${face}.png`;
/** Returns the body model that belongs to the portrait. */
export const FigureIdOf = (face: number): number => firstFigure + face;
/** The figure that is shown while no friend is chosen. */
export const defaultFigureId = FigureIdOf(4);
