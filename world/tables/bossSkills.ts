import { bossSkillIds } from './skillIds.ts';

/**
 * A danger mark: its position in pixels, and after how many milliseconds it appears. `toward` counts in the direction
 * from the boss to its target, `aside` across it, to the boss's right; both begin at `BossSkill.origin`.
 */
type DangerMark = readonly [toward: number, aside: number, after?: number];

export interface BossSkill {
  name: string;
  /** Where its marks are counted from: the boss itself or its target. */
  origin: 'itself' | 'prey';
  marks: readonly DangerMark[];
  /** The cooldown in seconds. */
  cooldownSeconds: number;
}

const marksInRing = (count: number, radius: number, stepMs = 0, firstMs = 0): DangerMark[] =>
  Array.from({ length: count }, (_, i) => {
    const angle = (i * 2 * Math.PI) / count;
    return [Math.round(radius * Math.cos(angle)), Math.round(radius * Math.sin(angle)), firstMs + i * stepMs];
  });

/** Marks in a line away from the boss, one after the other. */
const marksAhead = (from: number, step: number, count: number, { aside = 0, each = 0, after = 0 } = {}): DangerMark[] =>
  Array.from({ length: count }, (_, i) => [from + i * step, aside, after + i * each]);

/** Marks in a line across that direction. */
const marksAcross = (toward: number, asides: readonly number[], firstMs = 0, stepMs = 0): DangerMark[] =>
  asides.map((aside, i) => [toward, aside, firstMs + i * stepMs]);

/** Marks in a line at an angle to that direction. */
const marksAtAngle = (degrees: number, distances: readonly number[], firstMs = 0): DangerMark[] =>
  distances.map((distance) => {
    const angle = (degrees * Math.PI) / 180;
    return [Math.round(distance * Math.cos(angle)), Math.round(distance * Math.sin(angle)), firstMs];
  });

/**
 * Special skills of bosses. Each can be dodged in another way. A boss that has hit no player is exhausted for a moment.
 */
export const bossSkills: Record<keyof typeof bossSkillIds, BossSkill> = {
  // A line straight ahead
  roll: {
    name: '滚肚皮',
    origin: 'itself',
    cooldownSeconds: 14,
    marks: [
      [110, 0],
      [270, 0, 250],
      [430, 0, 500],
      [590, 0, 750],
    ],
  },
  // In front of the boss, then on its right, then on its left; behind the boss is safe
  axes: {
    name: '开山三斧',
    origin: 'itself',
    cooldownSeconds: 15,
    marks: [
      [170, 0],
      [110, 170, 300],
      [110, -170, 600],
    ],
  },
  // On the target, then around it one by one: leave early
  embers: { name: '踏火', origin: 'prey', cooldownSeconds: 16, marks: [[0, 0], ...marksInRing(5, 200, 260, 260)] },
  // A wide ring, then near the boss
  moon: {
    name: '月轮',
    origin: 'itself',
    cooldownSeconds: 16,
    marks: [...marksInRing(8, 290), [0, 0, 1100], [90, 0, 1100]],
  },
  // Three rows, each farther away
  tide: {
    name: '叠浪',
    origin: 'itself',
    cooldownSeconds: 16,
    marks: [0, 1, 2].flatMap((wave) =>
      [-180, 0, 180].map((aside): DangerMark => [130 + 190 * wave, aside, 650 * wave]),
    ),
  },
  // A spiral from the target outwards
  sand: {
    name: '流沙',
    origin: 'prey',
    cooldownSeconds: 16,
    marks: Array.from({ length: 7 }, (_, i): DangerMark => {
      const [angle, distance] = [i * 1.1, 55 * i];
      return [Math.round(distance * Math.cos(angle)), Math.round(distance * Math.sin(angle)), 180 * i];
    }),
  },
  // First the right side, then the left: change sides
  repentance: {
    name: '左手刀',
    origin: 'itself',
    cooldownSeconds: 15,
    marks: [
      [120, 120],
      [270, 120],
      [420, 120],
      [120, -120, 1000],
      [270, -120, 1000],
      [420, -120, 1000],
    ],
  },
  // Three shifted rows with gaps
  blades: {
    name: '断剑成林',
    origin: 'prey',
    cooldownSeconds: 17,
    marks: [-200, 0, 200].flatMap((toward, row) =>
      [-200, 0, 200].map((aside): DangerMark => [toward, aside + 100 * (row % 2)]),
    ),
  },
  // A ring around the target, then its middle
  hush: { name: '噤声', origin: 'prey', cooldownSeconds: 17, marks: [...marksInRing(8, 230), [0, 0, 1200]] },
  // On the target, then on both sides of it: return to the first place
  doubt: {
    name: '照影',
    origin: 'prey',
    cooldownSeconds: 13,
    marks: [
      [0, 0],
      [-170, 0, 500],
      [170, 0, 1000],
    ],
  },
  // Two slanting lines: straight ahead is safe
  antlers: {
    name: '分枝',
    origin: 'itself',
    cooldownSeconds: 16,
    marks: [1, 2, 3].flatMap((n): DangerMark[] => [
      [130 * n, 130 * n, 200 * n],
      [130 * n, -130 * n, 200 * n],
    ]),
  },
  // Behind the target first, then on it: run towards the boss
  cutOff: {
    name: '断后',
    origin: 'prey',
    cooldownSeconds: 16,
    marks: [-170, 0, 170].flatMap((aside): DangerMark[] => [
      [190, aside],
      [0, aside, 900],
    ]),
  },
  // From the boss outwards, in three rings: step in after the first
  widening: {
    name: '三声啸',
    origin: 'itself',
    cooldownSeconds: 17,
    marks: [[0, 0], ...marksInRing(6, 190, 0, 900), ...marksInRing(10, 370, 0, 1800)],
  },
  // A square with one gap, always in the same place
  blankPage: {
    name: '留白',
    origin: 'prey',
    cooldownSeconds: 17,
    marks: [-180, 0, 180].flatMap((toward) =>
      [-180, 0, 180].filter((aside) => toward || aside !== 180).map((aside): DangerMark => [toward, aside]),
    ),
  },
  // Three rows, each farther away, with gaps on alternate sides
  phalanx: {
    name: '推阵',
    origin: 'itself',
    cooldownSeconds: 17,
    marks: [0, 1, 2].flatMap((rank) =>
      [-255, -85, 85, 255]
        .filter((_, file) => file !== (rank % 2 ? 2 : 1))
        .map((aside): DangerMark => [130 + 180 * rank, aside, 750 * rank]),
    ),
  },
  // A winding line away from the boss
  firecrackers: {
    name: '满堂红',
    origin: 'itself',
    cooldownSeconds: 15,
    marks: Array.from({ length: 8 }, (_, i): DangerMark => [90 + 80 * i, Math.round(130 * Math.sin(1.3 * i)), 170 * i]),
  },
  // Six lines away from the boss: stand between two of them
  tusks: {
    name: '六牙开地',
    origin: 'itself',
    cooldownSeconds: 16,
    marks: [...marksInRing(6, 170), ...marksInRing(6, 340, 0, 500)],
  },
  // From a wide ring inwards to the target: leave after the first ring
  landslide: {
    name: '负岳',
    origin: 'prey',
    cooldownSeconds: 18,
    marks: [...marksInRing(9, 340), ...marksInRing(6, 190, 0, 900), [0, 0, 1800]],
  },
  // Two lines, then the lane between them
  fireHooves: {
    name: '踏火成路',
    origin: 'itself',
    cooldownSeconds: 16,
    marks: [110, 270, 430].flatMap((toward): DangerMark[] => [
      [toward, 170],
      [toward, -170],
      [toward, 0, 1100],
    ]),
  },
  // A spiral inwards to the target
  feathers: {
    name: '落羽',
    origin: 'prey',
    cooldownSeconds: 17,
    marks: Array.from({ length: 10 }, (_, i): DangerMark => {
      const [angle, distance] = [i * 0.95, 340 - 36 * i];
      return [Math.round(distance * Math.cos(angle)), Math.round(distance * Math.sin(angle)), 150 * i];
    }),
  },
  // A half circle in front of the boss, from its left to its right: stay near the boss
  nineTails: {
    name: '九尾',
    origin: 'itself',
    cooldownSeconds: 16,
    marks: Array.from({ length: 9 }, (_, i): DangerMark => {
      const angle = ((i - 4) * Math.PI) / 9;
      return [Math.round(300 * Math.cos(angle)), Math.round(300 * Math.sin(angle)), 160 * i];
    }),
  },
  // An upright cross, then a slanting one: step aside, and back again
  verdict: {
    name: '判笔',
    origin: 'prey',
    cooldownSeconds: 16,
    marks: [
      [0, 0],
      ...marksInRing(4, 180),
      ...marksInRing(4, 180, 0, 1100).map(([x, y, after]): DangerMark => [x - y, x + y, after]),
    ],
  },
  // Two slanting lines, one after the other: stand between two arms of the cross
  crossCut: {
    name: '十字斩竹',
    origin: 'prey',
    cooldownSeconds: 14,
    marks: [0, 1].flatMap((cut) =>
      [-2, -1, 0, 1, 2].map((i): DangerMark => [95 * i, (cut ? -95 : 95) * i, 900 * cut + 60 * (i + 2)]),
    ),
  },
  // Three rows from the boss's left to its right, the nearest first
  rollingLogs: {
    name: '滚木',
    origin: 'itself',
    cooldownSeconds: 15,
    marks: [0, 1, 2].flatMap((log) => marksAcross(130 + 150 * log, [-260, -130, 0, 130, 260], 500 * log, 160)),
  },
  // As `axes` in reverse: behind the boss first, in front of it last
  shadowAxes: {
    name: '影中三斧',
    origin: 'itself',
    cooldownSeconds: 15,
    marks: [[-150, 0], ...marksAcross(0, [-170, 170], 600), [160, 0, 1200], [310, 0, 1200]],
  },
  // The boss's right side only: its left is safe
  blindSide: {
    name: '独眼横扫',
    origin: 'itself',
    cooldownSeconds: 14,
    marks: [20, 65, 110, 155].flatMap((degrees, i) => marksAtAngle(degrees, [130, 290], 170 * i)),
  },
  // Three sides of the target, then the middle: leave by the fourth side
  snowedIn: {
    name: '雪封三面',
    origin: 'prey',
    cooldownSeconds: 16,
    marks: [...marksAcross(180, [-170, 0, 170]), ...marksAcross(0, [-180, 180], 350), [0, 0, 1200]],
  },
  // On the target, then before and behind it, then across
  threeTricks: {
    name: '一扑一掀一剪',
    origin: 'prey',
    cooldownSeconds: 15,
    marks: [[0, 0], ...marksAhead(-170, 340, 2, { after: 900 }), ...marksAcross(0, [-170, 0, 170], 1800)],
  },
  // A ring with one gap, then its middle: go to the gap
  snuffing: {
    name: '灭灯',
    origin: 'prey',
    cooldownSeconds: 16,
    marks: [...marksInRing(9, 220, 130).slice(0, 8), [0, 0, 1300]],
  },
  // Like the eight strokes of 永, in the order of writing
  eternity: {
    name: '永字八法',
    origin: 'prey',
    cooldownSeconds: 17,
    marks: [
      [-260, 0],
      [-130, -60, 220],
      [0, 0, 440],
      [170, 0, 660],
      [-60, -200, 880],
      [110, -170, 1100],
      [-70, 170, 1320],
      [130, 190, 1540],
    ],
  },
  // Near the boss, then a ring with a wide gap
  eclipse: {
    name: '月蚀',
    origin: 'itself',
    cooldownSeconds: 16,
    marks: [[0, 0], ...marksInRing(10, 250, 0, 1000).slice(1, 8)],
  },
  // One mark, then two, four and eight, each time farther out: leave after the first
  interest: {
    name: '利滚利',
    origin: 'prey',
    cooldownSeconds: 16,
    marks: [[0, 0], ...marksInRing(2, 150, 0, 700), ...marksInRing(4, 240, 0, 1400), ...marksInRing(8, 350, 0, 2100)],
  },
  // A line straight ahead, then one across
  mast: {
    name: '断桅',
    origin: 'itself',
    cooldownSeconds: 16,
    marks: [...marksAhead(110, 150, 4), ...marksAcross(260, [-300, -150, 0, 150, 300], 1000)],
  },
  // A beam turns around the boss: follow behind it
  lighthouse: {
    name: '灯扫四海',
    origin: 'itself',
    cooldownSeconds: 17,
    marks: Array.from({ length: 6 }, (_, i) => marksAtAngle(60 * i - 60, [140, 290, 440], 450 * i)).flat(),
  },
  // A line from the target towards the boss, and the same way back
  echo: {
    name: '回铃',
    origin: 'prey',
    cooldownSeconds: 14,
    marks: [0, 1, 2, 1, 0].map((n, i): DangerMark => [-150 * n, 0, 430 * i]),
  },
  // A square closes around the target, then its middle: leave before it is closed
  casket: {
    name: '画地为匣',
    origin: 'prey',
    cooldownSeconds: 17,
    marks: [
      ...marksAhead(-190, 190, 3, { aside: 190, each: 150 }),
      ...marksAcross(190, [0, -190], 450, 150),
      ...marksAhead(0, -190, 2, { aside: -190, each: 150, after: 750 }),
      [-190, 0, 1050],
      [0, 0, 1700],
    ],
  },
  // Three arcs, each farther away, in alternate directions
  broom: {
    name: '扫雪',
    origin: 'itself',
    cooldownSeconds: 16,
    marks: [150, 300, 450].flatMap((distance, stroke) =>
      [-60, -30, 0, 30, 60].flatMap((degrees, i) =>
        marksAtAngle(stroke % 2 ? -degrees : degrees, [distance], 700 * stroke + 110 * i),
      ),
    ),
  },
  // Three marks around the boss, three times, each time farther out and between the last ones
  stoneSwords: {
    name: '石中生剑',
    origin: 'itself',
    cooldownSeconds: 15,
    marks: [0, 1, 2].flatMap((turn) =>
      [0, 120, 240].flatMap((degrees) => marksAtAngle(degrees + 60 * turn, [130 + 130 * turn], 600 * turn)),
    ),
  },
  // A line past the target on one side, and back on the other
  gallop: {
    name: '来去如风',
    origin: 'prey',
    cooldownSeconds: 14,
    marks: [
      ...marksAhead(260, -130, 5, { aside: 75, each: 110 }),
      ...marksAhead(-260, 130, 5, { aside: -75, each: 110, after: 1100 }),
    ],
  },
  // Twice on the same place, then a ring around it
  hammer: {
    name: '两锤一火',
    origin: 'prey',
    cooldownSeconds: 17,
    marks: [[0, 0], [0, 0, 700], ...marksInRing(6, 210, 0, 1500)],
  },
  // The four corners of a square, then its middle
  recital: {
    name: '之乎者也',
    origin: 'prey',
    cooldownSeconds: 15,
    marks: [
      ...marksInRing(4, 190, 450).map(([x, y, after]): DangerMark => [0.7 * (x - y), 0.7 * (x + y), after]),
      [0, 0, 1900],
    ],
  },
  // Both sides of the target, then a ring: stand still
  eyes: {
    name: '点睛',
    origin: 'prey',
    cooldownSeconds: 16,
    marks: [...marksAcross(0, [-160, 160]), ...marksInRing(9, 290, 120, 500)],
  },
  // A line towards the boss, then both sides of it: run past the boss
  shaft: {
    name: '塌井',
    origin: 'itself',
    cooldownSeconds: 15,
    marks: [
      ...marksAhead(520, -130, 4, { each: 260 }),
      ...marksAhead(130, 160, 3, { aside: 150, after: 1300 }),
      ...marksAhead(130, 160, 3, { aside: -150, after: 1300 }),
    ],
  },
  // Every second mark of a ring, then the others, then the first again
  prayerWheel: {
    name: '转经轮',
    origin: 'prey',
    cooldownSeconds: 16,
    marks: [
      [0, 0],
      ...[0, 1, 2].flatMap((turn) => marksInRing(6, 190, 0, 800 * turn).filter((_, i) => i % 2 === turn % 2)),
    ],
  },
  // Scattered marks
  goldRain: {
    name: '撒金',
    origin: 'prey',
    cooldownSeconds: 14,
    marks: Array.from(
      { length: 10 },
      (_, i): DangerMark => [((i * 7) % 10) * 60 - 270, ((i * 3) % 10) * 60 - 270, 140 * i],
    ),
  },
  // Every second field of a square, then the others
  cabinet: {
    name: '多宝格',
    origin: 'prey',
    cooldownSeconds: 16,
    marks: [-170, 0, 170].flatMap((toward, line) =>
      [-170, 0, 170].map((aside, i): DangerMark => [toward, aside, (line + i) % 2 ? 1000 : 0]),
    ),
  },
  // One line away from the boss, then two, then three
  bids: {
    name: '加价',
    origin: 'itself',
    cooldownSeconds: 16,
    marks: [
      ...marksAtAngle(0, [140, 300, 460]),
      ...[-35, 35].flatMap((degrees) => marksAtAngle(degrees, [150, 310, 470], 800)),
      ...[-70, 0, 70].flatMap((degrees) => marksAtAngle(degrees, [140, 300, 460], 1600)),
    ],
  },
  // On the target and around it, twice
  grudge: {
    name: '旧恨',
    origin: 'prey',
    cooldownSeconds: 13,
    marks: [[0, 0], ...marksInRing(4, 170, 0, 700), [0, 0, 1400], ...marksInRing(4, 170, 0, 2100)],
  },
  // A fan that opens from its middle to both sides
  thousandWinds: {
    name: '一扇千风',
    origin: 'itself',
    cooldownSeconds: 15,
    marks: [0, 25, 50, 75].flatMap((degrees, i) =>
      [...new Set([degrees, -degrees])].flatMap((side) => marksAtAngle(side, [150, 310, 470], 420 * i)),
    ),
  },
  // Six lines away from the target, then six between them
  snowflake: {
    name: '六出飞花',
    origin: 'prey',
    cooldownSeconds: 16,
    marks: [0, 1].flatMap((turn) =>
      [0, 60, 120, 180, 240, 300].flatMap((degrees) => marksAtAngle(degrees + 30 * turn, [170, 330], 1100 * turn)),
    ),
  },
  // A disc on one side of the target, then one on the other: change sides
  twinMoons: {
    name: '双月',
    origin: 'prey',
    cooldownSeconds: 16,
    marks: [1, -1].flatMap((side, moon) =>
      [[0, 0] as DangerMark, ...marksInRing(6, 150)].map(
        ([x, y]): DangerMark => [x, y * side + 160 * side, 1200 * moon],
      ),
    ),
  },
  // A line straight ahead, then one on each side, then everything but the place near the boss
  supreme: {
    name: '天下无二',
    origin: 'itself',
    cooldownSeconds: 17,
    marks: [
      ...marksAhead(130, 150, 4),
      ...[-50, 50].flatMap((degrees) => marksAtAngle(degrees, [150, 310], 900)),
      ...marksInRing(7, 230, 0, 1900),
      ...marksInRing(11, 390, 0, 1900),
    ],
  },
  // A ring with two gaps, then its middle
  stockade: {
    name: '连环寨',
    origin: 'prey',
    cooldownSeconds: 16,
    marks: [...marksInRing(10, 260, 60).filter((_, i) => i % 5), [0, 0, 1200]],
  },
  // Rows away from the boss, each wider than the last
  avalanche: {
    name: '雪崩',
    origin: 'itself',
    cooldownSeconds: 17,
    marks: [
      [130, 0],
      ...marksAcross(290, [-80, 80], 600),
      ...marksAcross(450, [-160, 0, 160], 1200),
      ...marksAcross(610, [-240, -80, 80, 240], 1800),
    ],
  },
  // Four rows, one after the other: step into one that is over
  erasure: {
    name: '一笔勾销',
    origin: 'prey',
    cooldownSeconds: 17,
    marks: [-260, -130, 0, 130].flatMap((toward, line) => marksAcross(toward, [-170, 0, 170], 550 * line)),
  },
  // A line from each of the four sides, then the middle
  fourWinds: {
    name: '四面来风',
    origin: 'prey',
    cooldownSeconds: 15,
    marks: [
      ...[0, 90, 180, 270].flatMap((degrees, side) => marksAtAngle(degrees, [330, 180], 420 * side)),
      [0, 0, 1900],
    ],
  },
  // Once around the boss, then near it
  yearEnd: { name: '岁除', origin: 'itself', cooldownSeconds: 16, marks: [...marksInRing(12, 260, 130), [0, 0, 1700]] },
};

/** By skill id. */
export const bossSkillById = new Map(
  Object.entries(bossSkills).map(([name, skill]) => [bossSkillIds[name as keyof typeof bossSkillIds], skill]),
);
