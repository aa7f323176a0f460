import { Q_monster, Q_monster_dropprob } from '../../src/game/data/bean/monsters.ts';
import { Q_scene_monter_zone, Q_temple } from '../../src/game/data/bean/zones.ts';
import type { PlaceName } from '../content/places.ts';
import { huntingExperience } from './balance.ts';
import { type Goods, goodsText, toJson } from './cells.ts';
import { bossHelperRow, type Dungeon, dungeonBossId, fightingStyleOf, monsterCellsOf, waveRow } from './dungeon.ts';
import { item } from './items.ts';
import { dropRow, type Monster, monsterRow } from './monsters.ts';
import { range, rows } from './rows.ts';

const towerParts: readonly [name: string, place: PlaceName][] = [
  ['听风', 'windLoft'],
  ['观雨', 'rainLoft'],
  ['踏雪', 'snowLoft'],
  ['揽月', 'moonLoft'],
  ['问鼎', 'crownLoft'],
];
const floorsPerPart = 8;
/** Floors that share one map. */
const floorsPerMap = 4;
const lastFloor = towerParts.length * floorsPerPart;

type Guard = Pick<Monster, 'name' | 'body' | 'skills' | 'specialSkill' | 'hpFactor'>;

/** The guards of ordinary floors, in turn. */
const guards: readonly Guard[] = [
  { name: '守梯铜人', body: 15 },
  { name: '九尾白狐', body: 5 },
  { name: '赤膊力士', body: 12 },
  { name: '无名剑客', body: 16 },
  { name: '铁面镖头', body: 17 },
  { name: '玄甲将军', body: 18 },
];

/** The bosses of each tenth floor. */
const bossesByFloor: Readonly<Record<number, Guard>> = {
  10: { name: '观雨楼主·一扇千风', body: 16, specialSkill: 'thousandWinds' },
  20: { name: '踏雪楼主·九尾雪姬', body: 5, specialSkill: 'snowflake' },
  30: { name: '揽月楼主·月下双影', body: 18, specialSkill: 'twinMoons' },
  40: {
    name: '问鼎楼主·天下第一',
    body: 16,
    specialSkill: 'supreme',
    skills: { storm: 70, volley: 60, plunge: 60, roar: 60 },
  },
};
export const bossFloors = Object.keys(bossesByFloor).map(Number);

export const levelOfFloor = (floor: number): number => 20 + 2 * floor;

const floors = range(1, lastFloor).map((floor) => {
  const [name, place] = towerParts[Math.ceil(floor / floorsPerPart) - 1];
  return {
    floor,
    place,
    id: 17_000 + floor,
    name: `${name}楼·第${floor}层`,
    level: levelOfFloor(floor),
    guard: bossesByFloor[floor] ?? guards[(floor - 1) % guards.length],
  };
});

/** The fourth floor as the main quest needs it: with a boss of the quest's level, which has a skill of its own. */
const mainQuestFloor = {
  ...floors[3],
  id: 17_104,
  level: 60,
  guard: { ...floors[3].guard, specialSkill: 'fourWinds', hpFactor: 1.6 } satisfies Guard,
};

export const towerFloors = [...floors, mainQuestFloor].map(({ floor, id, name, place, level }): Dungeon => {
  const mapId = floors[0].id + floor - 1 - ((floor - 1) % floorsPerMap);
  const openingLevel = id === mainQuestFloor.id ? level : 28;
  return {
    id,
    type: 'tower',
    name,
    place,
    level: openingLevel,
    minutes: 5,
    otherColumns: { q_mapid: toJson([mapId]) },
  };
});

const floorBosses = [...floors, mainQuestFloor].map(({ id, level, guard }) => ({
  ...fightingStyleOf(guard.body),
  ...guard,
  id: dungeonBossId(id),
  level,
  kind: 'rival' as const,
  // Ordinary guards are easy, so that players get through many floors in an evening.
  otherColumns: { q_revive_time: 0, ...(guard.specialSkill ? {} : { q_hprate: 1 }) },
}));

/** Copies of themselves that the bosses call. */
const bossCopies = floorBosses
  .filter((_, i) => bossesByFloor[i + 1])
  .map(({ id, level, name, body }) => bossHelperRow(id, level, { name, body }));

export const towerGuards = rows(Q_monster, [...floorBosses.map(monsterRow), ...bossCopies]);
export const towerDrops = rows(
  Q_monster_dropprob,
  floorBosses.map(({ id, name, level }) => dropRow({ id, name, level, kind: 'rival', dropFactor: 2 })),
);

const bossCellOf = (place: PlaceName) => monsterCellsOf(place)[0];

export const towerBands = rows(
  Q_scene_monter_zone,
  [...floors, mainQuestFloor].map(({ floor, id, place }) =>
    waveRow(id, floor, dungeonBossId(id), 1, bossCellOf(place)),
  ),
);

/**
 * Recommended combat power for each floor of the climb (推荐战力): with so much, auto-fight usually wins. It is far less
 * than players have at the guards' levels, since the guards are easy.
 */
const recommendedPowerPerFloor = { guard: 3500, boss: 6300 };

const pillIds = [item.attackPill, item.lifePill, item.defencePill];

export const towerRows = rows(
  Q_temple,
  floors.map(({ id, floor, name, place, level }) => {
    const chest: Goods[] = floor % 5 ? [] : [[item.towerChest]];
    const pill: Goods[] = floor % 2 ? [] : [[pillIds[(floor / 2) % pillIds.length]]];
    return {
      q_id: floor,
      q_zone: id,
      q_name: name,
      q_id_boss: toJson([dungeonBossId(id), ...bossCellOf(place)]),
      q_reward_daily: goodsText([item.experience, huntingExperience(level, 0.27)], ...chest),
      // One screen shows only the first of these.
      q_reward_first: goodsText(...pill, [item.freeGold, 2 * floor]),
      q_ability: floor * recommendedPowerPerFloor[floor in bossesByFloor ? 'boss' : 'guard'],
    };
  }),
);
