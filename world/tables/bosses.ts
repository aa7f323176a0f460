import { Q_arena, Q_boss_world, Q_escort } from '../../src/game/data/bean/battles.ts';
import { Q_item } from '../../src/game/data/bean/items.ts';
import { Q_map } from '../../src/game/data/bean/maps.ts';
import { Q_monster, Q_monster_dropprob } from '../../src/game/data/bean/monsters.ts';
import { Q_tujian } from '../../src/game/data/bean/npcs.ts';
import { EnumItemType } from '../../src/game/data/enumItemType.ts';
import { itemIcon } from '../content/icons.ts';
import { mapList, type PlaceName } from '../content/places.ts';
import { attributeText, type Goods, goodsText, toJson } from './cells.ts';
import { monsterCellsOf } from './dungeon.ts';
import { bossRewards, siegeWaveCount } from './eventPay.ts';
import { firstGearOf } from './gear.ts';
import { bossCellAmong, type CellPoint, mapRow, peaceful, revivesOnSameMap } from './ground.ts';
import { item } from './items.ts';
import { dropRow, type Monster, monsterRow, ordinaryMonsters } from './monsters.ts';
import { npcByName } from './people.ts';
import { chiefModelOffset, robberModels } from './robbers.ts';
import { range, rows } from './rows.ts';
import { shownTreasureIdsOf } from './treasures.ts';

interface Boss {
  id: number;
  name: string;
  body: Monster['body'];
  /** The number of its portrait, if it isn't that of the body. */
  portraitNumber?: number;
  level: number;
  skills?: Monster['skills'];
  /** The id of the boss's own map. */
  map: number;
  /** The painting that the map uses. */
  place: PlaceName;
  /** The name of the map, if it isn't named after the boss. */
  mapName?: string;
  /** Where the boss lives, if trees or roofs would hide it at the painting's places for monsters. */
  cell?: CellPoint;
}

/** Bosses by their `q_boss_type`: world bosses, cross-server ones, bounties, and those of two timed events. */
const bossesByType: Record<number, readonly Boss[]> = {
  // biome-ignore format: one row, one line
  1: [
    { id: 2001, name: '独角墨鹿', body: 26, level: 20, map: 3001, place: 'bamboo', skills: { antlers: 100, storm: 50 } },
    { id: 2002, name: '赤瞳狼王', body: 24, level: 24, map: 3002, place: 'snow', cell: [58, 31], skills: { cutOff: 100, plunge: 50 } },
    { id: 2003, name: '啸月虎尊', body: 22, level: 30, map: 3003, place: 'snow', skills: { widening: 100, pounce: 60 } },
    { id: 2004, name: '无字门护法', body: 13, level: 36, map: 3004, place: 'court', skills: { blankPage: 100, shadow: 60 } },
    { id: 2005, name: '墨甲将军', body: 14, level: 42, map: 3005, place: 'court', skills: { phalanx: 100, guard: 70 } },
    { id: 2006, name: '吞字年兽', body: 6, level: 50, map: 3006, place: 'village', skills: { firecrackers: 100, plunge: 50 } },
    { id: 2007, name: '六牙狂象', body: 35, level: 58, map: 3007, place: 'desert', skills: { tusks: 100, roar: 50 } },
    { id: 2008, name: '负岳玄龟', body: 34, level: 66, map: 3008, place: 'harbour', skills: { landslide: 100, guard: 70 } },
    { id: 2009, name: '踏火麒麟', body: 36, level: 74, map: 3009, place: 'redrock', skills: { fireHooves: 100, storm: 50 } },
    { id: 2010, name: '焚羽朱雀', body: 37, level: 82, map: 3010, place: 'imperial', cell: [40, 27], skills: { feathers: 100, volley: 50 } },
    { id: 2011, name: '九尾天狐', body: 5, level: 90, map: 3011, place: 'desert', skills: { nineTails: 100, foxFire: 60 } },
    { id: 2012, name: '铁面阎罗', body: 17, level: 97, map: 3012, place: 'forge', skills: { verdict: 100, shadow: 50 } },
  ],
  2: [
    { id: 2101, name: '黑风老祖', body: 12, level: 60, map: 3101, place: 'bamboo' },
    { id: 2102, name: '白先生', body: 16, level: 80, map: 3102, place: 'court' },
  ],
  5: [
    { id: 2201, name: '雪狐妖', body: 5, level: 35, map: 12_001, place: 'snow' },
    { id: 2202, name: '铁面盗', body: 11, level: 50, map: 12_002, place: 'bamboo' },
    { id: 2203, name: '金鬃年兽', body: 27, level: 60, map: 12_003, place: 'village' },
  ],
  // The sword casting
  11: [
    { id: 2301, name: '镇炉铜将', body: 15, level: 40, map: 1002, place: 'forge', mapName: '铸剑谷·外谷' },
    {
      id: 2302,
      name: '炉中火虎',
      body: 25,
      level: 50,
      map: 1003,
      place: 'crucible',
      mapName: '铸剑谷',
      cell: [38, 28],
    },
  ],
  12: [
    {
      id: 161,
      name: '酒恶',
      body: 12,
      portraitNumber: 161,
      level: 40,
      map: 50_001,
      place: 'thieves',
      mapName: '恶人谷·第一层',
    },
    {
      id: 162,
      name: '财恶',
      body: 11,
      portraitNumber: 162,
      level: 45,
      map: 50_001,
      place: 'thieves',
      mapName: '恶人谷·第一层',
    },
    {
      id: 171,
      name: '气恶',
      body: 14,
      portraitNumber: 171,
      level: 55,
      map: 50_002,
      place: 'hoard',
      mapName: '恶人谷·第二层',
    },
    {
      id: 172,
      name: '无名恶',
      body: 13,
      portraitNumber: 172,
      level: 60,
      map: 50_002,
      place: 'hoard',
      mapName: '恶人谷·第二层',
    },
  ],
};
const bosses = Object.entries(bossesByType).flatMap(([type, list]) =>
  list.map((boss, i) => {
    const points = monsterCellsOf(boss.place);
    const first = (i + 1) % points.length;
    const cell = boss.cell ?? bossCellAmong(boss.place, [...points.slice(first), ...points.slice(0, first)]);
    return { ...boss, type: Number(type), order: i + 1, cell };
  }),
);
/** The world bosses (世界首领). */
export const worldBosses = bosses.filter(({ type }) => type === 1);
export const bountyBossIds = bossesByType[5].map(({ id }) => id);
/** Rewards for the last hit on bounty bosses. */
const bountyBossRewards = new Map<number, Goods>([
  [2201, [item.smallInsight, 2]],
  [2202, [item.fineForgingStone, 3]],
  [2203, [item.bossChest]],
]);
const bossRewardsOfType = (type: number) => bossRewards[type === 1 ? 'field' : 'elsewhere'];
const lastHitRewards = (id: number, type: number): readonly Goods[] => {
  const prize = bountyBossRewards.get(id);
  return prize ? [prize] : bossRewardsOfType(type).last;
};
const gearGradeAt = (level: number) => Math.min(8, 1 + Math.floor(level / 10));

/** `q_boss_type` of the sword casting's bosses. Its maps have a low level, so that many players can come. */
const castingBossType = 11;

/** The map of the siege (守卫京城). */
export const siegeMapId = 3201;

/** Columns for the siege and the sword casting: players who are beaten revive there after some seconds, for free. */
const fightsOnAfterDefeat = (id: number, place: PlaceName) => ({
  q_rose_resurrection: 5,
  ...revivesOnSameMap(id, place),
});

export const lairMaps = rows(Q_map, [
  mapRow(siegeMapId, 'siege', '守卫京城', {
    q_map_min_level: 30,
    ...peaceful,
    ...fightsOnAfterDefeat(siegeMapId, 'siege'),
  }),
  // A map with several bosses needs the level of the first.
  ...bosses
    .filter((boss, i) => bosses.findIndex((other) => other.map === boss.map) === i)
    .map(({ map: id, type, place, name, level, mapName }) =>
      mapRow(
        id,
        place,
        mapName ?? `${name}巢穴`,
        type === castingBossType
          ? { q_map_min_level: 30, ...fightsOnAfterDefeat(id, place) }
          : { q_map_min_level: level },
      ),
    ),
]);

/** Carts of the escort (押镖) are monsters, too. */
const cartIds = { plain: 2901, fine: 2902 };
/** Columns for carts. The player who escorts one has its speed. */
const cartColumns = { q_speed: 100, q_patrol: 0, q_carry_exp: 0 };
const levelsPerRobber = 5;
const firstRobberLevel = 25;
/** The robbers that attack the cart of a player with this level. */
export const robberIdAt = (level: number): number =>
  Math.max(
    robberModels.from,
    Math.min(robberModels.to, robberModels.from + Math.floor((level - firstRobberLevel) / levelsPerRobber)),
  );
/** Monsters of the siege's waves, on both roads. */
const siegeMonsterIds = range(1, siegeWaveCount).map((n) => ({ east: 2600 + n, west: 2700 + n }));
export const guildBossId = (level: number): number => 200 + level;
/** Bodies of the guild's boss by level, as the guild window shows them. The last has a picture there, but no body. */
const guildBossBodies = [21, 24, 22, 26, 15, 25, 5, 27, 6, 6] as const;

export const bossMonsters = rows(Q_monster, [
  ...bosses.map((boss) =>
    monsterRow({
      ...boss,
      kind: 'boss',
      // These are hunted by single players, which takes some minutes.
      hpFactor: boss.type === 1 || boss.type === 5 ? 2 : 1,
      otherColumns: {
        q_tosay_timeinterval: 30_000,
        q_say_condition: 1 + (boss.id % 2),
        q_kill: 1,
        q_info_sync: 1,
        ...(boss.portraitNumber && { q_head_resid: boss.portraitNumber }),
        // Different times, so that one of them is always alive.
        q_revive_time: 300 + 80 * (boss.order - 1),
      },
    }),
  ),
  monsterRow({ id: cartIds.plain, name: '物资车', body: 31, level: 30, kind: 'tame', otherColumns: cartColumns }),
  monsterRow({ id: cartIds.fine, name: '高级物资车', body: 32, level: 30, kind: 'tame', otherColumns: cartColumns }),
  ...range(robberModels.from, robberModels.to).flatMap((id, i) => {
    const level = firstRobberLevel + levelsPerRobber * i;
    const robber = monsterRow({ id, name: '劫镖山贼', body: 11, level });
    const leader = monsterRow({ id: id + chiefModelOffset, name: '劫镖头领', body: 12, level });
    return [robber, { ...leader, q_maxhp: robber.q_maxhp! * 3 }];
  }),
  ...siegeMonsterIds.flatMap(({ east, west }, i) => [
    monsterRow({ id: east, name: '东路叛军', body: 14, level: 30 + 5 * i }),
    monsterRow({ id: west, name: '西路叛军', body: 11, level: 30 + 5 * i }),
  ]),
  ...guildBossBodies.map((body, i) =>
    monsterRow({ id: guildBossId(i + 1), name: `守帮神兽·${i + 1}阶`, body, level: 24 + 7 * i, kind: 'guildBoss' }),
  ),
]);
export const siegeWaveMonsters = {
  east: siegeMonsterIds.map(({ east }, i) => [east, 8 + 2 * i]),
  west: siegeMonsterIds.map(({ west }, i) => [west, 8 + 2 * i]),
};

/** The page of a boss has cells for this many drops. */
const maxShownDrops = 8;

export const bossDrops = rows(
  Q_monster_dropprob,
  bosses.map(({ id, name, level, type }) => {
    const lastHitGoods = lastHitRewards(id, type);
    const treasures = shownTreasureIdsOf(id);
    const pieces = firstGearOf(gearGradeAt(level), Math.min(4, maxShownDrops - lastHitGoods.length - treasures.length));
    const others = treasures.map((model) => [model] as const);
    return dropRow({ id, name, level, kind: 'boss' }, ...lastHitGoods, ...pieces, ...others);
  }),
);

export const bossRows = rows(
  Q_boss_world,
  bosses.map(({ id, type, order, map, cell: [x, y], body, name, level }) => ({
    q_boss_id: id,
    q_order: order,
    q_boss_type: type,
    q_appear_map: map,
    q_appear_x: x,
    q_appear_y: y,
    q_transfer_map: map,
    q_transfer_x: x,
    q_transfer_y: y,
    q_introduce: `${name}，${level}级。`,
    q_name_art: body,
    q_show_boss: body,
    // World bosses pay the most, since the others have other rewards as well.
    q_goods: goodsText(...bossRewardsOfType(type).best),
    q_activity_reward: goodsText(...bossRewardsOfType(type).part),
    q_the_last_hit: goodsText(...lastHitRewards(id, type)),
  })),
);

const arenaPlaceRanges = [
  [1, 1],
  [2, 3],
  [4, 10],
  [11, 50],
  [51, 100],
  [101, 500],
  [501, 2000],
];
export const arena = rows(
  Q_arena,
  arenaPlaceRanges.map(([from, to], i) => ({
    q_id: `${from}_${to}`,
    q_reward_daily: goodsText([item.honour, 300 - 40 * i], [item.freeGold, 35 - 4 * i]),
  })),
);

export const escorts = rows(
  Q_escort,
  [
    { q_name: '普通物资车', q_monsterID: cartIds.plain, q_cost: 0 },
    { q_name: '高级物资车', q_monsterID: cartIds.fine, q_cost: 20 },
  ].map((row, i) => ({
    ...row,
    q_id: i + 1,
    q_speed: cartColumns.q_speed,
    q_npc_accept: npcByName('escort').id,
    q_npc_end: npcByName('stationMaster').id,
    q_distance: 15,
    q_time_faraway: 30,
    q_time_total: 600,
    q_mapIds: toJson([mapList.village.id, mapList.bamboo.id, mapList.snow.id]),
    q_dead: 20,
    q_dead_max: 60,
    q_notice: i,
  })),
);

/** Cards of the monster album (图鉴): one for each ordinary monster and each boss. Its own item raises a card. */
const albumCards = [
  ...ordinaryMonsters.map(({ id, name, level, place, map, cell, body }) => ({
    id,
    name,
    level,
    place,
    map,
    cell,
    body,
    tab: 1,
  })),
  ...bosses
    .filter(({ type }) => type < 3)
    .map(({ id, name, level, place, map, cell, body, type }) => ({
      id,
      name,
      level,
      place,
      map,
      cell,
      body,
      tab: type,
    })),
];
const albumTabByPlace: Partial<Record<PlaceName, number>> = {
  ...{ village: 1, bamboo: 2, snow: 3, court: 4 },
  ...{ harbour: 5, desert: 6, redrock: 7, forge: 8, imperial: 9 },
};
const maxCardLevel = 10;
/** Monsters by the number of their card. Players' cards are saved by it, so new monsters go to the end. */
// biome-ignore format: ten monsters a line
const cardMonsters: readonly number[] = [
  1001, 1002, 1011, 1012, 1014, 1021, 1022, 1023, 1031, 1032,
  1041, 1042, 1043, 1051, 1052, 1053, 1061, 1062, 1063, 1071,
  1072, 1073, 1081, 1082, 1083, 2001, 2002, 2003, 2004, 2005,
  2006, 2007, 2008, 2009, 2010, 2011, 2012, 2101, 2102, 1025,
  1026, 1015, 1016,
];
function cardNumber(monsterId: number): number {
  const place = cardMonsters.indexOf(monsterId);
  if (place < 0) throw new Error(`${monsterId} has no card: put it at the end of cardMonsters`);
  return place + 1;
}
const cardItemId = (monsterId: number) => 600_000 + monsterId;

export const albumRows = rows(
  Q_tujian,
  albumCards.flatMap(({ id, level, place, map, cell, body, tab }) =>
    range(0, maxCardLevel).map((grade) => ({
      q_id: `${cardNumber(id)}_${grade}`,
      q_main_type: tab,
      q_second_type: albumTabByPlace[place],
      q_show_level: Math.max(1, level - 5),
      q_monster_show: body,
      q_item: cardItemId(id),
      q_num: grade * 2,
      q_monster_id: id,
      q_position: toJson([map, ...cell]),
      q_attribute: attributeText(
        cardNumber(id) % 2 ? { attack: 0.8 * grade * level ** 0.5 } : { life: 10 * grade * level ** 0.5 },
      ),
    })),
  ),
);

export const cardItems = rows(
  Q_item,
  albumCards.map(({ id, name, level }) => ({
    q_id: cardItemId(id),
    q_name: `画影·${name.split('·').at(-1)}`,
    q_type: EnumItemType.Handbook,
    q_max: 999,
    q_bind: 1,
    q_drop: 1,
    q_default: Math.min(5, 1 + Math.floor(level / 15)),
    q_append: '图鉴',
    q_describe: `画师追着${name}画下的残影，集齐可点亮图鉴。`,
    q_tiny_icon: itemIcon.blueprint,
  })),
);
