import { expectedPowerAt } from './balance.ts';
import { names } from './names.ts';
import { roundToThreeDigits } from './rows.ts';

/** Places of the arena (英雄榜). Each has a hero from the first day on. */
export const arenaPlaceCount = 2000;

export interface ArenaHero {
  name: string;
  job: number;
  level: number;
  power: number;
}

const lastPlaceLevel = 20;
const firstPlaceLevel = 66;
/**
 * The last hero has only this part of the combat power that players usually have at that level, and the next ones have
 * more and more of it, so that newcomers with plain gear can win their first duels.
 */
const lastPlacePowerShare = 0.6;
/** Distance between the names of neighbouring places in the list of all names, so that they have no part in common. */
const nameStride = 7919;

const namePartsOf = (type: number) =>
  names.list.filter(({ q_type }) => q_type === type).map(({ q_value }) => q_value as string);
let nameParts: string[][] | undefined;

function nameOf(place: number): string {
  nameParts ??= [1, 2, 3].map(namePartsOf);
  const [surnames, firstParts, second] = nameParts;
  const number = (place * nameStride) % (surnames.length * firstParts.length * second.length);
  const givenNameNumber = Math.floor(number / surnames.length);
  return (
    surnames[number % surnames.length] +
    firstParts[givenNameNumber % firstParts.length] +
    second[Math.floor(givenNameNumber / firstParts.length)]
  );
}

/** The hero who holds a place on the first day. Most have the combat power that players usually have at that level. */
export function heroAt(place: number): ArenaHero {
  const share = (arenaPlaceCount - place) / (arenaPlaceCount - 1);
  const level = lastPlaceLevel + (firstPlaceLevel - lastPlaceLevel) * share;
  return {
    name: nameOf(place),
    job: 1 + (place % 2),
    level: Math.round(level),
    power: roundToThreeDigits(expectedPowerAt(level) * Math.min(1, lastPlacePowerShare + 1.5 * share)),
  };
}
