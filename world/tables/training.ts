import { Q_exp_zone } from '../../src/game/data/bean/battles.ts';
import { Q_monster } from '../../src/game/data/bean/monsters.ts';
import { Q_scene_monter_zone } from '../../src/game/data/bean/zones.ts';
import type { PlaceName } from '../content/places.ts';
import { huntingExperience, monsterAttackAt, monsterHpAt } from './balance.ts';
import { goods } from './cells.ts';
import { type Dungeon, strongholds, wave } from './dungeon.ts';
import { item } from './items.ts';
import { type Monster, monster } from './monsters.ts';
import { range, rows, tidy } from './rows.ts';
import type { bossSkillIds } from './skillIds.ts';

type Foe = readonly [name: string, body: Monster['body']];
interface Stage {
  name: string;
  place: PlaceName;
  many: readonly [Foe, Foe, Foe];
  /** The boss of the fifth wave. */
  captain: Foe;
  leader: Foe;
  /** The special skills of the two bosses. */
  moves: readonly [captain: keyof typeof bossSkillIds, leader: keyof typeof bossSkillIds];
}

/** The experience dungeons (经验副本), the easiest first. */
const stages: readonly Stage[] = [
  {
    name: '练功房',
    place: 'bladesInBamboo',
    many: [
      ['木人', 14],
      ['石人', 15],
      ['铜人', 15],
    ],
    captain: ['木人桩主', 14],
    leader: ['铜人教头', 15],
    moves: ['hammer', 'stoneSwords'],
  },
  {
    name: '山寨',
    place: 'blackwindGate',
    many: [
      ['喽啰', 11],
      ['弓手', 17],
      ['刀手', 13],
    ],
    captain: ['滚木二当家', 12],
    leader: ['虎皮寨主', 12],
    moves: ['rollingLogs', 'axes'],
  },
  {
    name: '狼径',
    place: 'wolfTrail',
    many: [
      ['幼狼', 2],
      ['雪狼', 21],
      ['头狼', 3],
    ],
    captain: ['断后老狼', 21],
    leader: ['赤眼狼王', 24],
    moves: ['cutOff', 'widening'],
  },
  {
    name: '竹海',
    place: 'bamboo',
    many: [
      ['灵狐', 28],
      ['墨猪', 1],
      ['青狐', 28],
    ],
    captain: ['滚肚皮的猪王', 1],
    leader: ['九尾狐', 5],
    moves: ['roll', 'nineTails'],
  },
  {
    name: '冰湖',
    place: 'tigerIce',
    many: [
      ['霜鹿', 29],
      ['雪狼', 21],
      ['雪豹', 3],
    ],
    captain: ['分枝鹿', 29],
    leader: ['啸月虎', 22],
    moves: ['antlers', 'snowflake'],
  },
  {
    name: '无灯巷',
    place: 'lamplessAlley',
    many: [
      ['无灯人', 13],
      ['更夫', 17],
      ['影卫', 13],
    ],
    captain: ['吹灯人', 17],
    leader: ['无字刺客', 13],
    moves: ['snuffing', 'hush'],
  },
  {
    name: '铸剑谷',
    place: 'forge',
    many: [
      ['剑魂', 16],
      ['铜人', 15],
      ['炉工', 11],
    ],
    captain: ['断剑老兵', 18],
    leader: ['炉火虎', 25],
    moves: ['blades', 'embers'],
  },
  {
    name: '恶人谷',
    place: 'redrock',
    many: [
      ['亡命徒', 11],
      ['马贼', 17],
      ['刽子手', 12],
    ],
    captain: ['收账的', 11],
    leader: ['铁面判官', 17],
    moves: ['interest', 'repentance'],
  },
  {
    name: '论剑台',
    place: 'platform',
    many: [
      ['剑客', 13],
      ['名宿', 16],
      ['禁卫', 14],
    ],
    captain: ['抢台的', 13],
    leader: ['墨甲将军', 18],
    moves: ['crossCut', 'moon'],
  },
  {
    name: '年关',
    place: 'village',
    many: [
      ['水寇', 11],
      ['墨猪', 1],
      ['影卫', 13],
    ],
    captain: ['放炮仗的', 11],
    leader: ['金年兽', 23],
    moves: ['firecrackers', 'yearEnd'],
  },
];

export const wavesPerDungeon = 10;
/** Each fifth wave is a single boss, and gives a chest. */
const wavesPerChest = 5;
export const levelOfWave = (number: number): number => Math.round(20 + 0.8 * number);

export const trainingGrounds = stages.map(
  ({ name, place }, i): Dungeon => ({
    id: 14_001 + i,
    type: 'experience',
    name: `经验副本·${name}`,
    place,
    level: 26,
    minutes: 15,
  }),
);

const waves = stages.flatMap(({ place, many, captain, leader, moves }, stage) =>
  range(1, wavesPerDungeon).map((turn) => {
    const number = stage * wavesPerDungeon + turn;
    const points = strongholds(place);
    const isAlone = turn % wavesPerChest === 0;
    const isLast = turn === wavesPerDungeon;
    const [name, body] = isLast ? leader : isAlone ? captain : many[(turn - 1) % many.length];
    return {
      number,
      zone: trainingGrounds[stage].id,
      id: 140_000 + number,
      level: levelOfWave(number),
      name,
      body,
      isAlone,
      move: moves[Number(isLast)],
      // Four waves at the same place, so that players don't have to cross the map for each.
      point: points[Math.floor((turn - 1) / 4) % points.length],
    };
  }),
);

export const trainingMonsters = rows(
  Q_monster,
  waves.map(({ id, name, body, level, isAlone, move }) => {
    // Weak attacks: players come here for experience.
    const more = { q_attack: tidy(monsterAttackAt(level) * 0.4), q_revive_time: 0 };
    if (!isAlone) return monster({ id, name, body, level, more });
    return monster({
      id,
      name,
      body,
      level,
      kind: 'rival',
      move,
      skills: { quake: 50 },
      more: { ...more, q_maxhp: tidy(monsterHpAt(level) * 2) },
    });
  }),
);

export const trainingBands = rows(
  Q_scene_monter_zone,
  waves.map(({ zone, number, id, isAlone, point }) => wave(zone, number, id, isAlone ? 1 : 5, point)),
);

/** Late waves give less experience: a player who gets far above the own level has gained most of it before. */
export const trainingWaves = rows(
  Q_exp_zone,
  waves.map(({ zone, number, level }) => ({
    q_id: number,
    q_zone: zone,
    q_time: 90,
    q_reward_first: number % wavesPerChest ? null : goods([item.insight], [item.freeGold, 20]),
    q_reward: goods([item.experience, huntingExperience(level, Math.min(0.22, 4.4 / number))]),
  })),
);
