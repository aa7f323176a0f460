import { disguisePillId, maskItemNamed } from './disguises.ts';
import { gemItemId } from './gems.ts';
import { item } from './items.ts';
import { cloakItemId, outfitItemNamed, petItemId } from './looks.ts';

interface Treasure {
  model: number;
  num: number;
  weight: number;
}

const commonTreasures: readonly Treasure[] = [
  { model: disguisePillId, num: 3, weight: 3 },
  { model: item.exchangeToken, num: 1, weight: 3 },
];

/** Materials that suit the players who hunt a boss, by the part of the world where it lives. */
const materialByStage = {
  mountains: { model: item.forgingStone, num: 10, weight: 4 },
  coast: { model: item.divineOre, num: 2, weight: 4 },
  great: { model: gemItemId(2, 3), num: 1, weight: 4 },
} as const satisfies Record<string, Treasure>;

/** Treasures of each boss, by its model: a stage's material, and items that unlock looks, which are rare elsewhere. */
const treasuresByBoss: Readonly<Record<number, readonly [stage: keyof typeof materialByStage, ...looks: number[]]>> = {
  2001: ['mountains', outfitItemNamed('踏雪寻梅')],
  2002: ['mountains', petItemId(4)],
  2003: ['mountains', petItemId(5)],
  2004: ['mountains', maskItemNamed('帷帽女侠'), maskItemNamed('狐面公子')],
  2005: ['coast', cloakItemId(2)],
  2006: ['coast', petItemId(6)],
  2007: ['coast', outfitItemNamed('良辰吉日')],
  2008: ['coast', outfitItemNamed('盘龙定海'), cloakItemId(3)],
  2009: ['great', outfitItemNamed('落英缤纷'), maskItemNamed('梅花女侠')],
  2010: ['great', petItemId(2), outfitItemNamed('惊鸿照影')],
  2011: ['great', petItemId(3), maskItemNamed('九尾狐仙')],
  2012: ['great', maskItemNamed('铁面判官'), outfitItemNamed('山河在握')],
  2101: ['coast', outfitItemNamed('浪迹天涯'), maskItemNamed('傩面祭司')],
  2102: ['great', outfitItemNamed('碎月清辉'), maskItemNamed('月下仙')],
  2201: ['mountains', maskItemNamed('狐面公子')],
  2202: ['coast', maskItemNamed('铁面判官')],
  2203: ['coast', petItemId(6), petItemId(2)],
  2301: ['coast', outfitItemNamed('碎月清辉')],
  2302: ['coast', outfitItemNamed('山河在握'), maskItemNamed('东煌剑心')],
  161: ['coast', outfitItemNamed('夜雨瑶琴')],
  162: ['coast', outfitItemNamed('盘龙定海')],
  171: ['coast', maskItemNamed('粉墨花旦')],
  172: ['coast', maskItemNamed('傩面祭司')],
};

const lookItemIdsOf = (bossId: number): readonly number[] => treasuresByBoss[bossId].slice(1) as number[];

/** Treasures for the boss's page, the rarest last. */
export const shownTreasureIdsOf = (bossId: number): readonly number[] => [
  item.exchangeToken,
  materialByStage[treasuresByBoss[bossId][0]].model,
  ...lookItemIdsOf(bossId),
];

/** The treasures of which a killed boss drops one. */
export const treasuresOf = (bossId: number): readonly Treasure[] => [
  ...commonTreasures,
  materialByStage[treasuresByBoss[bossId][0]],
  ...lookItemIdsOf(bossId).map((model) => ({ model, num: 1, weight: 3 / lookItemIdsOf(bossId).length })),
];
