import { disguisePill } from './disguises.ts';
import { item } from './items.ts';
import { clothOf, petBell } from './looks.ts';

interface Treasure {
  model: number;
  num: number;
  weight: number;
}

const common: readonly Treasure[] = [
  { model: disguisePill, num: 3, weight: 3 },
  { model: item.exchangeToken, num: 1, weight: 3 },
  { model: item.divineOre, num: 2, weight: 3 },
];

/** What is found nowhere else, or only with much luck. */
const outfits = [clothOf('踏雪寻梅'), clothOf('盘龙定海')];
const own: Readonly<Record<number, readonly number[]>> = { 2002: [petBell(4)], 2003: [petBell(5)], 2006: [petBell(6)] };

export const rarities = (boss: number): readonly number[] => own[boss] ?? outfits;

/** Of all these a boss leaves one. */
export const treasures = (boss: number): readonly Treasure[] => [
  ...common,
  ...rarities(boss).map((model) => ({ model, num: 1, weight: 3 })),
];
