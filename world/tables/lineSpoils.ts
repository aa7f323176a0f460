import { lineFunctions } from '../../src/game/ways/lineFunctions.ts';
import { opensAt } from './functions.ts';
import { item } from './items.ts';
import { changePill, lineMaterial, linePiece, potentialPill } from './lines.ts';

type Spoil = [model: number, count: number, chance: number];

/** A line's food is found a little before the line is. */
const openAt = (level: number): number[] =>
  Object.keys(lineFunctions)
    .map(Number)
    .filter((type) => opensAt(lineFunctions[type]) <= level + 1);

/** Whoever has more mouths to feed finds more in all, but less for each of them. */
const shared = (chance: number, mouths: number): number => Math.round(chance / (mouths + 2));
const slots = [0, 1, 2, 3];
/** A young line wears the first harness, whatever the level of who owns it. */
const gradeAt = (type: number, level: number): number =>
  Math.min(4, 1 + Math.max(0, Math.floor((level - opensAt(lineFunctions[type])) / 15)));

/** What grows with the hero lives on what he finds. Only those who stand out carry harness, and pills. */
export function lineSpoils(level: number, isOrdinary: boolean): Spoil[] {
  const open = openAt(level);
  if (!open.length) return [];
  const food = open.map((type): Spoil => [lineMaterial(type), 1, shared(600, open.length)]);
  const book: Spoil = [item.lineSkillBook, 1, 80];
  if (isOrdinary) return [...food, book];
  return [
    ...food,
    book,
    ...open.flatMap((type): Spoil[] => [
      [potentialPill(type), 1, shared(300, open.length)],
      [changePill(type), 1, shared(90, open.length)],
      ...slots.map((slot): Spoil => [linePiece(type, gradeAt(type, level), slot), 1, shared(180, open.length)]),
    ]),
  ];
}
