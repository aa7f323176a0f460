import { Q_monster } from '../../src/game/data/bean/monsters.ts';
import { mapList, type PlaceName } from '../content/places.ts';
import type { Goods } from './cells.ts';
import type { CellPoint } from './ground.ts';
import { item } from './items.ts';
import { monsterRow } from './monsters.ts';
import { range, rows } from './rows.ts';

/** Kills that open the next peak of the sword trial (华山论剑). On the last peak, players hold the sword. */
export const killsPerPeak = [5, 8, 11, 14, 17, 20, 30] as const;
export const lastPeak = killsPerPeak.length;

export const peakPlace = (layer: number) => `peak${layer}` as PlaceName;
export const peakMapId = (layer: number): number => mapList[peakPlace(layer) as keyof typeof mapList].id;

/** Points for killing a player, and for killing a monster. */
export const pointsPerKill = [10, 1] as const;

/** Rewards for clearing each peak but the last. */
export const peakRewards = range(1, lastPeak - 1).map((): Goods[] => [
  [item.merit, 5],
  [item.freeGold, 1],
]);
export const trialRewards: Goods[] = [
  [item.exchangeToken, 1],
  [item.merit, 30],
  [item.divineOre, 2],
  [item.freeGold, 4],
  [item.lifeRefiner, 1],
  [item.attackRefiner, 1],
  [item.defenceRefiner, 1],
];
/** For the player who holds the sword at the end. */
export const swordHolderReward: Goods[] = [[item.merit, 60]];

const swordsmanIdOffset = 6100;
export const swordsmanIdOf = (layer: number): number => swordsmanIdOffset + layer;
const swordsmanNames = ['山门弟子', '四崖剑客', '夕照剑客', '连环剑客', '雪脊剑客', '冰崖剑客', '绝顶剑影'];

export const trialMonsters = rows(
  Q_monster,
  swordsmanNames.map((name, i) =>
    monsterRow({
      id: swordsmanIdOf(i + 1),
      name,
      body: i < 4 ? 13 : 16,
      level: 39 + 2 * i,
      otherColumns: { q_revive_time: 0 },
    }),
  ),
);

/** The sword casting (铸剑天下): its map, its boss, and the tigers that appear again and again. */
export const swordCasting = {
  mapId: 1003,
  bossId: 2302,
  tigerId: 6120,
  /** The tigers appear around this cell. It is too far from the boss for auto-fight to go on from them to the boss. */
  tigerCell: [16, 30] as CellPoint,
  /** This many players with the most points get twice the merit. */
  topPlayerCount: 3,
};
export const castingMonsters = rows(Q_monster, [
  monsterRow({ id: swordCasting.tigerId, name: '炉火幼虎', body: 25, level: 33, otherColumns: { q_revive_time: 0 } }),
]);
