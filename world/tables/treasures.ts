import { disguisePill, maskOf } from './disguises.ts';
import { gem } from './gems.ts';
import { item } from './items.ts';
import { cloakItem, outfitItemOf, petItem } from './looks.ts';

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
const materials = {
  mountains: { model: item.forgingStone, num: 10, weight: 4 },
  coast: { model: item.divineOre, num: 2, weight: 4 },
  great: { model: gem(2, 3), num: 1, weight: 4 },
} as const satisfies Record<string, Treasure>;

/** Treasures of each boss, by its model: a stage's material, and items that unlock looks, which are rare elsewhere. */
const treasuresByBoss: Readonly<Record<number, readonly [stage: keyof typeof materials, ...looks: number[]]>> = {
  2001: ['mountains', outfitItemOf('踏雪寻梅')],
  2002: ['mountains', petItem(4)],
  2003: ['mountains', petItem(5)],
  2004: ['mountains', maskOf('帷帽女侠'), maskOf('狐面公子')],
  2005: ['coast', cloakItem(2)],
  2006: ['coast', petItem(6)],
  2007: ['coast', outfitItemOf('良辰吉日')],
  2008: ['coast', outfitItemOf('盘龙定海'), cloakItem(3)],
  2009: ['great', outfitItemOf('落英缤纷'), maskOf('梅花女侠')],
  2010: ['great', petItem(2), outfitItemOf('惊鸿照影')],
  2011: ['great', petItem(3), maskOf('九尾狐仙')],
  2012: ['great', maskOf('铁面判官'), outfitItemOf('山河在握')],
  2101: ['coast', outfitItemOf('浪迹天涯'), maskOf('傩面祭司')],
  2102: ['great', outfitItemOf('碎月清辉'), maskOf('月下仙')],
  2201: ['mountains', maskOf('狐面公子')],
  2202: ['coast', maskOf('铁面判官')],
  2203: ['coast', petItem(6), petItem(2)],
  2301: ['coast', outfitItemOf('碎月清辉')],
  2302: ['coast', outfitItemOf('山河在握'), maskOf('东煌剑心')],
  161: ['coast', outfitItemOf('夜雨瑶琴')],
  162: ['coast', outfitItemOf('盘龙定海')],
  171: ['coast', maskOf('粉墨花旦')],
  172: ['coast', maskOf('傩面祭司')],
};

const lookItemsOf = (boss: number): readonly number[] => treasuresByBoss[boss].slice(1) as number[];

/** Treasures for the boss's page, the rarest last. */
export const treasureModelsOf = (boss: number): readonly number[] => [
  item.exchangeToken,
  materials[treasuresByBoss[boss][0]].model,
  ...lookItemsOf(boss),
];

/** The treasures of which a killed boss drops one. */
export const treasuresOf = (boss: number): readonly Treasure[] => [
  ...common,
  materials[treasuresByBoss[boss][0]],
  ...lookItemsOf(boss).map((model) => ({ model, num: 1, weight: 3 / lookItemsOf(boss).length })),
];
