import { lineFeatureIds } from '../../src/game/ways/lineFunctions.ts';
import { opensAt } from './functions.ts';
import { item } from './items.ts';
import { lineMaterial, linePiece, potentialPill, transformationPill } from './lines.ts';

type Drop = [model: number, count: number, chance: number];

/** Types of the growth lines whose materials drop at a level: from one level before the line opens. */
const openLinesAt = (level: number): number[] =>
  Object.keys(lineFeatureIds)
    .map(Number)
    .filter((type) => opensAt(lineFeatureIds[type]) <= level + 1);

/** The chance of one line's drop. The more lines are open, the more drops in all, and the less for each line. */
const chancePerLine = (chance: number, mouths: number): number => Math.round(chance / (mouths + 2));
const slots = [0, 1, 2, 3];
/** The grade of line gear that drops: it counts from the level at which the growth line opens. */
const gradeAt = (type: number, level: number): number =>
  Math.min(4, 1 + Math.max(0, Math.floor((level - opensAt(lineFeatureIds[type])) / 15)));

/**
 * Drops for growth lines. Ordinary monsters drop only materials and books; all others also drop line gear and pills.
 */
export function lineDrops(level: number, isOrdinary: boolean): Drop[] {
  const open = openLinesAt(level);
  if (!open.length) return [];
  const food = open.map((type): Drop => [lineMaterial(type), 1, chancePerLine(600, open.length)]);
  const book: Drop = [item.lineSkillBook, 1, 80];
  if (isOrdinary) return [...food, book];
  return [
    ...food,
    book,
    ...open.flatMap((type): Drop[] => [
      [potentialPill(type), 1, chancePerLine(300, open.length)],
      [transformationPill(type), 1, chancePerLine(90, open.length)],
      ...slots.map((slot): Drop => [linePiece(type, gradeAt(type, level), slot), 1, chancePerLine(180, open.length)]),
    ]),
  ];
}
