import { disguisePill, maskOf } from './disguises.ts';
import { gem } from './gems.ts';
import { item } from './items.ts';
import { cloakCloth, clothOf, petBell } from './looks.ts';

interface Treasure {
  model: number;
  num: number;
  weight: number;
}

const common: readonly Treasure[] = [
  { model: disguisePill, num: 3, weight: 3 },
  { model: item.exchangeToken, num: 1, weight: 3 },
];

/** Materials that suit the players who hunt a boss, by the part of the world where it lives. */
const stages = {
  mountains: { model: item.forgingStone, num: 10, weight: 4 },
  coast: { model: item.divineOre, num: 2, weight: 4 },
  great: { model: gem(2, 3), num: 1, weight: 4 },
} as const satisfies Record<string, Treasure>;

/** Treasures of each boss, by its model: a stage's material, and items that unlock looks, which are rare elsewhere. */
const hoards: Readonly<Record<number, readonly [stage: keyof typeof stages, ...looks: number[]]>> = {
  2001: ['mountains', clothOf('踏雪寻梅')],
  2002: ['mountains', petBell(4)],
  2003: ['mountains', petBell(5)],
  2004: ['mountains', maskOf('帷帽女侠'), maskOf('狐面公子')],
  2005: ['coast', cloakCloth(2)],
  2006: ['coast', petBell(6)],
  2007: ['coast', clothOf('良辰吉日')],
  2008: ['coast', clothOf('盘龙定海'), cloakCloth(3)],
  2009: ['great', clothOf('落英缤纷'), maskOf('梅花女侠')],
  2010: ['great', petBell(2), clothOf('惊鸿照影')],
  2011: ['great', petBell(3), maskOf('九尾狐仙')],
  2012: ['great', maskOf('铁面判官'), clothOf('山河在握')],
  2101: ['coast', clothOf('浪迹天涯'), maskOf('傩面祭司')],
  2102: ['great', clothOf('碎月清辉'), maskOf('月下仙')],
  2201: ['mountains', maskOf('狐面公子')],
  2202: ['coast', maskOf('铁面判官')],
  2203: ['coast', petBell(6), petBell(2)],
  2301: ['coast', clothOf('碎月清辉')],
  2302: ['coast', clothOf('山河在握'), maskOf('东煌剑心')],
  161: ['coast', clothOf('夜雨瑶琴')],
  162: ['coast', clothOf('盘龙定海')],
  171: ['coast', maskOf('粉墨花旦')],
  172: ['coast', maskOf('傩面祭司')],
};

const rarities = (boss: number): readonly number[] => hoards[boss].slice(1) as number[];

/** Treasures for the boss's page, the rarest last. */
export const hoardOf = (boss: number): readonly number[] => [
  item.exchangeToken,
  stages[hoards[boss][0]].model,
  ...rarities(boss),
];

/** The treasures of which a killed boss drops one. */
export const treasures = (boss: number): readonly Treasure[] => [
  ...common,
  stages[hoards[boss][0]],
  ...rarities(boss).map((model) => ({ model, num: 1, weight: 3 / rarities(boss).length })),
];
