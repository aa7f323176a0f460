import type { Long } from '#engine/net/long';
import type { WindowFigure } from '#game/data/windowFigures';

/** The numbers of male and female portraits. */
const maleFaces = [7, 2, 4, 6];
const femaleFaces = [10, 1, 3, 5];

/**
 * Returns the number of a player's portrait. It depends on the id, so that it is always the same and most players
 * differ.
 */
export function FaceNumberOf(id: Long | null, job: number): number {
  const faces = job === 2 ? femaleFaces : maleFaces;
  return faces[(id?.lValue ?? 0) % faces.length];
}

export const FaceUrl = (faceNumber: number): string => `other/haoyou/face${faceNumber}.png`;
/** Returns the figure that belongs to the portrait. */
export const FigureOf = (faceNumber: number): WindowFigure => `character${faceNumber}`;
/** The figure that is shown while no friend is chosen. */
export const defaultFigure = FigureOf(4);
