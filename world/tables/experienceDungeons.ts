import { Q_exp_zone } from '../../src/game/data/bean/battles.ts';
import { Q_monster } from '../../src/game/data/bean/monsters.ts';
import { Q_scene_monter_zone } from '../../src/game/data/bean/zones.ts';
import type { PlaceName } from '../content/places.ts';
import { huntingExperience, monsterAttackAt, monsterHpAt } from './balance.ts';
import { goodsText } from './cells.ts';
import { type Dungeon, monsterCellsOf, waveRow } from './dungeon.ts';
import { bossCellAmong } from './ground.ts';
import { item } from './items.ts';
import { type Monster, monsterRow } from './monsters.ts';
import { range, roundToThreeDigits, rows } from './rows.ts';
import type { bossSkillIds } from './skillIds.ts';

type NamedBody = readonly [name: string, body: Monster['body']];
interface Stage {
  name: string;
  place: PlaceName;
  minions: readonly [NamedBody, NamedBody, NamedBody];
  /** The boss of the fifth wave. */
  fifthWaveBoss: NamedBody;
  lastBoss: NamedBody;
  /** The special skills of the two bosses. */
  moves: readonly [captain: keyof typeof bossSkillIds, leader: keyof typeof bossSkillIds];
}

/** The experience dungeons (经验副本), the easiest first. */
const stages: readonly Stage[] = [
  {
    name: '练功房',
    place: 'bladesInBamboo',
    minions: [
      ['木人', 14],
      ['石人', 15],
      ['铜人', 15],
    ],
    fifthWaveBoss: ['木人桩主', 14],
    lastBoss: ['铜人教头', 15],
    moves: ['hammer', 'stoneSwords'],
  },
  {
    name: '山寨',
    place: 'blackwindGate',
    minions: [
      ['喽啰', 11],
      ['弓手', 17],
      ['刀手', 13],
    ],
    fifthWaveBoss: ['滚木二当家', 12],
    lastBoss: ['虎皮寨主', 12],
    moves: ['rollingLogs', 'axes'],
  },
  {
    name: '狼径',
    place: 'wolfTrail',
    minions: [
      ['幼狼', 2],
      ['雪狼', 21],
      ['头狼', 3],
    ],
    fifthWaveBoss: ['断后老狼', 21],
    lastBoss: ['赤眼狼王', 24],
    moves: ['cutOff', 'widening'],
  },
  {
    name: '竹海',
    place: 'bamboo',
    minions: [
      ['灵狐', 28],
      ['墨猪', 1],
      ['青狐', 28],
    ],
    fifthWaveBoss: ['滚肚皮的猪王', 1],
    lastBoss: ['九尾狐', 5],
    moves: ['roll', 'nineTails'],
  },
  {
    name: '冰湖',
    place: 'tigerIce',
    minions: [
      ['霜鹿', 29],
      ['雪狼', 21],
      ['雪豹', 3],
    ],
    fifthWaveBoss: ['分枝鹿', 29],
    lastBoss: ['啸月虎', 22],
    moves: ['antlers', 'snowflake'],
  },
  {
    name: '无灯巷',
    place: 'lamplessAlley',
    minions: [
      ['无灯人', 13],
      ['更夫', 17],
      ['影卫', 13],
    ],
    fifthWaveBoss: ['吹灯人', 17],
    lastBoss: ['无字刺客', 13],
    moves: ['snuffing', 'hush'],
  },
  {
    name: '铸剑谷',
    place: 'forge',
    minions: [
      ['剑魂', 16],
      ['铜人', 15],
      ['炉工', 11],
    ],
    fifthWaveBoss: ['断剑老兵', 18],
    lastBoss: ['炉火虎', 25],
    moves: ['blades', 'embers'],
  },
  {
    name: '恶人谷',
    place: 'redrock',
    minions: [
      ['亡命徒', 11],
      ['马贼', 17],
      ['刽子手', 12],
    ],
    fifthWaveBoss: ['收账的', 11],
    lastBoss: ['铁面判官', 17],
    moves: ['interest', 'repentance'],
  },
  {
    name: '论剑台',
    place: 'platform',
    minions: [
      ['剑客', 13],
      ['名宿', 16],
      ['禁卫', 14],
    ],
    fifthWaveBoss: ['抢台的', 13],
    lastBoss: ['墨甲将军', 18],
    moves: ['crossCut', 'moon'],
  },
  {
    name: '年关',
    place: 'village',
    minions: [
      ['水寇', 11],
      ['墨猪', 1],
      ['影卫', 13],
    ],
    fifthWaveBoss: ['放炮仗的', 11],
    lastBoss: ['金年兽', 23],
    moves: ['firecrackers', 'yearEnd'],
  },
];

export const wavesPerDungeon = 10;
/** Each fifth wave is a single boss, and gives a chest. */
const wavesPerChest = 5;
export const levelOfWave = (number: number): number => Math.round(20 + 0.8 * number);

export const experienceDungeons = stages.map(
  ({ name, place }, i): Dungeon => ({
    id: 14_001 + i,
    type: 'experience',
    name,
    place,
    level: 26,
    minutes: 15,
  }),
);

const waves = stages.flatMap(({ place, minions, fifthWaveBoss, lastBoss, moves }, stage) =>
  range(1, wavesPerDungeon).map((turn) => {
    const number = stage * wavesPerDungeon + turn;
    const points = monsterCellsOf(place);
    const isAlone = turn % wavesPerChest === 0;
    const isLast = turn === wavesPerDungeon;
    // Four waves at the same place, so that players don't have to cross the map for each.
    const point = points[Math.floor((turn - 1) / 4) % points.length];
    const [name, body] = isLast ? lastBoss : isAlone ? fifthWaveBoss : minions[(turn - 1) % minions.length];
    return {
      number,
      zone: experienceDungeons[stage].id,
      id: 140_000 + number,
      level: levelOfWave(number),
      name,
      body,
      isAlone,
      specialSkill: moves[Number(isLast)],
      point: isAlone ? bossCellAmong(place, [point, ...points]) : point,
    };
  }),
);

export const experienceDungeonMonsters = rows(
  Q_monster,
  waves.map(({ id, name, body, level, isAlone, specialSkill }) => {
    // Weak attacks: players come here for experience.
    const otherColumns = { q_attack: roundToThreeDigits(monsterAttackAt(level) * 0.4), q_revive_time: 0 };
    if (!isAlone) return monsterRow({ id, name, body, level, otherColumns });
    return monsterRow({
      id,
      name,
      body,
      level,
      kind: 'rival',
      specialSkill,
      skills: { quake: 50 },
      otherColumns: { ...otherColumns, q_maxhp: roundToThreeDigits(monsterHpAt(level) * 2) },
    });
  }),
);

export const experienceDungeonBands = rows(
  Q_scene_monter_zone,
  waves.map(({ zone, number, id, isAlone, point }) => waveRow(zone, number, id, isAlone ? 1 : 5, point)),
);

/** Late waves give less experience: a player who gets far above the own level has gained most of it before. */
export const experienceDungeonWaves = rows(
  Q_exp_zone,
  waves.map(({ zone, number, level }) => ({
    q_id: number,
    q_zone: zone,
    q_time: 90,
    q_reward_first: number % wavesPerChest ? null : goodsText([item.insight], [item.freeGold, 20]),
    q_reward: goodsText([item.experience, huntingExperience(level, Math.min(0.22, 4.4 / number))]),
  })),
);
