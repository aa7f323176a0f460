import type { Long } from '#engine/net/long';

/** Faces and figures of swordsmen and fairies, by their numbers. */
const swordsmen = [7, 2, 4, 6];
const fairies = [10, 1, 3, 5];
const figures = 3000;

/** Somebody's face: always the same one, and seldom that of his neighbour. */
export function FaceOf(id: Long | null, job: number): number {
  const faces = job === 2 ? fairies : swordsmen;
  return faces[(id?.lValue ?? 0) % faces.length];
}

export const FaceUrl = (face: number): string => `other/haoyou/face${face}.png`;
/** The body of who has that face, at full length. */
export const FigureOf = (face: number): number => figures + face;
/** Who wanders everywhere knows many people: he stands where nobody else does yet. */
export const wanderer = FigureOf(4);
