import { lineFeatureIds } from '../../src/game/ways/lineFunctions.ts';
import { opensAt } from './functions.ts';
import { lineMaterial, linePiece, potentialPill, transformationPill } from './growthLines.ts';
import { item } from './items.ts';

type Drop = [model: number, count: number, chance: number];

/** Types of the growth lines whose materials drop at a level: from one level before the line opens. */
const droppingLinesAt = (level: number): number[] =>
  Object.keys(lineFeatureIds)
    .map(Number)
    .filter((type) => opensAt(lineFeatureIds[type]) <= level + 1);

/** The chance of one line's drop. The more lines are open, the more drops in all, and the less for each line. */
const chancePerLine = (chance: number, lineCount: number): number => Math.round(chance / (lineCount + 2));
const slots = [0, 1, 2, 3];
/** The grade of line gear that drops: it counts from the level at which the growth line opens. */
const lineGearGradeAt = (type: number, level: number): number =>
  Math.min(4, 1 + Math.max(0, Math.floor((level - opensAt(lineFeatureIds[type])) / 15)));

/**
 * Drops for growth lines. Ordinary monsters drop only materials and books; all others also drop line gear and pills.
 */
export function lineDrops(level: number, isOrdinary: boolean): Drop[] {
  const lineTypes = droppingLinesAt(level);
  if (!lineTypes.length) return [];
  const materials = lineTypes.map((type): Drop => [lineMaterial(type), 1, chancePerLine(600, lineTypes.length)]);
  const book: Drop = [item.lineSkillBook, 1, 80];
  if (isOrdinary) return [...materials, book];
  return [
    ...materials,
    book,
    ...lineTypes.flatMap((type): Drop[] => [
      [potentialPill(type), 1, chancePerLine(300, lineTypes.length)],
      [transformationPill(type), 1, chancePerLine(90, lineTypes.length)],
      ...slots.map(
        (slot): Drop => [linePiece(type, lineGearGradeAt(type, level), slot), 1, chancePerLine(180, lineTypes.length)],
      ),
    ]),
  ];
}
