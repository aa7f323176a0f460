import { moveIds } from './skillIds.ts';

/**
 * Where danger falls, in pixels toward the prey and aside from that way, and after how many milliseconds. It begins at the
 * leader himself, or where his prey stands.
 */
type Mark = readonly [toward: number, aside: number, after?: number];

export interface Move {
  name: string;
  from: 'itself' | 'prey';
  marks: readonly Mark[];
  /** Seconds until it comes again. */
  wait: number;
}

const ring = (count: number, radius: number, each = 0, after = 0): Mark[] =>
  Array.from({ length: count }, (_, i) => {
    const angle = (i * 2 * Math.PI) / count;
    return [Math.round(radius * Math.cos(angle)), Math.round(radius * Math.sin(angle)), after + i * each];
  });

/** Straight on, one step after the other. */
const lane = (from: number, step: number, count: number, { aside = 0, each = 0, after = 0 } = {}): Mark[] =>
  Array.from({ length: count }, (_, i) => [from + i * step, aside, after + i * each]);

/** Across the way, at these distances from it. */
const row = (toward: number, asides: readonly number[], after = 0, each = 0): Mark[] =>
  asides.map((aside, i) => [toward, aside, after + i * each]);

/** From the middle outwards, so many degrees from the way. */
const ray = (degrees: number, distances: readonly number[], after = 0): Mark[] =>
  distances.map((distance) => {
    const angle = (degrees * Math.PI) / 180;
    return [Math.round(distance * Math.cos(angle)), Math.round(distance * Math.sin(angle)), after];
  });

/** What only one leader can do: each leaves another way out, and takes his breath away afterwards. */
export const moves: Record<keyof typeof moveIds, Move> = {
  // Straight on, over whoever stays before it.
  roll: {
    name: '滚肚皮',
    from: 'itself',
    wait: 14,
    marks: [
      [110, 0],
      [270, 0, 250],
      [430, 0, 500],
      [590, 0, 750],
    ],
  },
  // All that lies before him; behind him nothing.
  axes: {
    name: '开山三斧',
    from: 'itself',
    wait: 15,
    marks: [
      [170, 0],
      [110, 170, 300],
      [110, -170, 600],
    ],
  },
  // It treads around its prey: who goes early comes through.
  embers: { name: '踏火', from: 'prey', wait: 16, marks: [[0, 0], ...ring(5, 200, 260, 260)] },
  // First far away from him, then at his feet.
  moon: { name: '月轮', from: 'itself', wait: 16, marks: [...ring(8, 290), [0, 0, 1100], [90, 0, 1100]] },
  // One wave after the other; between two of them it is dry.
  tide: {
    name: '叠浪',
    from: 'itself',
    wait: 16,
    marks: [0, 1, 2].flatMap((wave) => [-180, 0, 180].map((aside): Mark => [130 + 190 * wave, aside, 650 * wave])),
  },
  // The ground gives way in a spiral.
  sand: {
    name: '流沙',
    from: 'prey',
    wait: 16,
    marks: Array.from({ length: 7 }, (_, i): Mark => {
      const [angle, away] = [i * 1.1, 55 * i];
      return [Math.round(away * Math.cos(angle)), Math.round(away * Math.sin(angle)), 180 * i];
    }),
  },
  // A stroke to the right, one to the left: never stay on the same side.
  repentance: {
    name: '左手刀',
    from: 'itself',
    wait: 15,
    marks: [
      [120, 120],
      [270, 120],
      [420, 120],
      [120, -120, 1000],
      [270, -120, 1000],
      [420, -120, 1000],
    ],
  },
  // Broken blades fall in rows, and a soldier finds the gap.
  blades: {
    name: '断剑成林',
    from: 'prey',
    wait: 17,
    marks: [-200, 0, 200].flatMap((toward, row) =>
      [-200, 0, 200].map((aside): Mark => [toward, aside + 100 * (row % 2)]),
    ),
  },
  // A circle that lets nobody out, and then falls in.
  hush: { name: '噤声', from: 'prey', wait: 17, marks: [...ring(8, 230), [0, 0, 1200]] },
  // Whatever one runs from comes after.
  doubt: {
    name: '照影',
    from: 'prey',
    wait: 13,
    marks: [
      [0, 0],
      [-170, 0, 500],
      [170, 0, 1000],
    ],
  },
  // It forks: right before its brow nothing happens.
  antlers: {
    name: '分枝',
    from: 'itself',
    wait: 16,
    marks: [1, 2, 3].flatMap((n): Mark[] => [
      [130 * n, 130 * n, 200 * n],
      [130 * n, -130 * n, 200 * n],
    ]),
  },
  // The way back is barred first: run towards it.
  cutOff: {
    name: '断后',
    from: 'prey',
    wait: 16,
    marks: [-170, 0, 170].flatMap((aside): Mark[] => [
      [190, aside],
      [0, aside, 900],
    ]),
  },
  // From its feet outwards: stay away, and step in behind the first ring.
  widening: {
    name: '三声啸',
    from: 'itself',
    wait: 17,
    marks: [[0, 0], ...ring(6, 190, 0, 900), ...ring(10, 370, 0, 1800)],
  },
  // The page is written full but for one place, always the same.
  blankPage: {
    name: '留白',
    from: 'prey',
    wait: 17,
    marks: [-180, 0, 180].flatMap((toward) =>
      [-180, 0, 180].filter((aside) => toward || aside !== 180).map((aside): Mark => [toward, aside]),
    ),
  },
  // Three ranks come on, each with its gap on the other side.
  phalanx: {
    name: '推阵',
    from: 'itself',
    wait: 17,
    marks: [0, 1, 2].flatMap((rank) =>
      [-255, -85, 85, 255]
        .filter((_, file) => file !== (rank % 2 ? 2 : 1))
        .map((aside): Mark => [130 + 180 * rank, aside, 750 * rank]),
    ),
  },
  // A string of them jumps about: go against its way.
  firecrackers: {
    name: '满堂红',
    from: 'itself',
    wait: 15,
    marks: Array.from({ length: 8 }, (_, i): Mark => [90 + 80 * i, Math.round(130 * Math.sin(1.3 * i)), 170 * i]),
  },
  // Six furrows run out from it; between two of them the ground holds.
  tusks: { name: '六牙开地', from: 'itself', wait: 16, marks: [...ring(6, 170), ...ring(6, 340, 0, 500)] },
  // From far away down to one's feet: leave when the outer ring has fallen.
  landslide: {
    name: '负岳',
    from: 'prey',
    wait: 18,
    marks: [...ring(9, 340), ...ring(6, 190, 0, 900), [0, 0, 1800]],
  },
  // Both sides burn, and then the lane between them.
  fireHooves: {
    name: '踏火成路',
    from: 'itself',
    wait: 16,
    marks: [110, 270, 430].flatMap((toward): Mark[] => [
      [toward, 170],
      [toward, -170],
      [toward, 0, 1100],
    ]),
  },
  // They come down in a spiral that closes.
  feathers: {
    name: '落羽',
    from: 'prey',
    wait: 17,
    marks: Array.from({ length: 10 }, (_, i): Mark => {
      const [angle, away] = [i * 0.95, 340 - 36 * i];
      return [Math.round(away * Math.cos(angle)), Math.round(away * Math.sin(angle)), 150 * i];
    }),
  },
  // One after the other, from its left to its right: pass beneath them.
  nineTails: {
    name: '九尾',
    from: 'itself',
    wait: 16,
    marks: Array.from({ length: 9 }, (_, i): Mark => {
      const angle = ((i - 4) * Math.PI) / 9;
      return [Math.round(300 * Math.cos(angle)), Math.round(300 * Math.sin(angle)), 160 * i];
    }),
  },
  // A cross, and then a slanting one: a step aside, and back again.
  verdict: {
    name: '判笔',
    from: 'prey',
    wait: 16,
    marks: [[0, 0], ...ring(4, 180), ...ring(4, 180, 0, 1100).map(([x, y, after]): Mark => [x - y, x + y, after])],
  },
  // One slanting cut, then the other: between two arms of the cross nothing falls.
  crossCut: {
    name: '十字斩竹',
    from: 'prey',
    wait: 14,
    marks: [0, 1].flatMap((cut) =>
      [-2, -1, 0, 1, 2].map((i): Mark => [95 * i, (cut ? -95 : 95) * i, 900 * cut + 60 * (i + 2)]),
    ),
  },
  // Logs come down the slope from his left to his right, the nearest first.
  rollingLogs: {
    name: '滚木',
    from: 'itself',
    wait: 15,
    marks: [0, 1, 2].flatMap((log) => row(130 + 150 * log, [-260, -130, 0, 130, 260], 500 * log, 160)),
  },
  // A shadow does it the other way round: behind him first, and last where one thinks oneself safe from it.
  shadowAxes: {
    name: '影中三斧',
    from: 'itself',
    wait: 15,
    marks: [[-150, 0], ...row(0, [-170, 170], 600), [160, 0, 1200], [310, 0, 1200]],
  },
  // All that his good eye sees; on the other side one stands in peace.
  blindSide: {
    name: '独眼横扫',
    from: 'itself',
    wait: 14,
    marks: [20, 65, 110, 155].flatMap((degrees, i) => ray(degrees, [130, 290], 170 * i)),
  },
  // Snow falls on three sides, and then in the middle: leave by the fourth.
  snowedIn: {
    name: '雪封三面',
    from: 'prey',
    wait: 16,
    marks: [...row(180, [-170, 0, 170]), ...row(0, [-180, 180], 350), [0, 0, 1200]],
  },
  // What every tiger can, and no more than that: one leap, one toss, one sweep.
  threeTricks: {
    name: '一扑一掀一剪',
    from: 'prey',
    wait: 15,
    marks: [[0, 0], ...lane(-170, 340, 2, { after: 900 }), ...row(0, [-170, 0, 170], 1800)],
  },
  // The lamps around go out one by one, but for one: go there.
  snuffing: { name: '灭灯', from: 'prey', wait: 16, marks: [...ring(9, 220, 130).slice(0, 8), [0, 0, 1300]] },
  // The eight strokes of one word, in the order in which they are written.
  eternity: {
    name: '永字八法',
    from: 'prey',
    wait: 17,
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
  // It begins at his feet; then all but a sickle of the ground is dark.
  eclipse: { name: '月蚀', from: 'itself', wait: 16, marks: [[0, 0], ...ring(10, 250, 0, 1000).slice(1, 8)] },
  // One becomes two, two become four, four become eight: who leaves with the first owes nothing.
  interest: {
    name: '利滚利',
    from: 'prey',
    wait: 16,
    marks: [[0, 0], ...ring(2, 150, 0, 700), ...ring(4, 240, 0, 1400), ...ring(8, 350, 0, 2100)],
  },
  // One mast comes down along the way, the next across it.
  mast: {
    name: '断桅',
    from: 'itself',
    wait: 16,
    marks: [...lane(110, 150, 4), ...row(260, [-300, -150, 0, 150, 300], 1000)],
  },
  // A beam goes round: follow behind it.
  lighthouse: {
    name: '灯扫四海',
    from: 'itself',
    wait: 17,
    marks: Array.from({ length: 6 }, (_, i) => ray(60 * i - 60, [140, 290, 440], 450 * i)).flat(),
  },
  // It calls back whatever has been: away from him, and the same way home.
  echo: { name: '回铃', from: 'prey', wait: 14, marks: [0, 1, 2, 1, 0].map((n, i): Mark => [-150 * n, 0, 430 * i]) },
  // A line is drawn around, and what is inside is kept: be gone before it closes.
  casket: {
    name: '画地为匣',
    from: 'prey',
    wait: 17,
    marks: [
      ...lane(-190, 190, 3, { aside: 190, each: 150 }),
      ...row(190, [0, -190], 450, 150),
      ...lane(0, -190, 2, { aside: -190, each: 150, after: 750 }),
      [-190, 0, 1050],
      [0, 0, 1700],
    ],
  },
  // Near him from left to right, further out back again, and once more.
  broom: {
    name: '扫雪',
    from: 'itself',
    wait: 16,
    marks: [150, 300, 450].flatMap((distance, stroke) =>
      [-60, -30, 0, 30, 60].flatMap((degrees, i) =>
        ray(stroke % 2 ? -degrees : degrees, [distance], 700 * stroke + 110 * i),
      ),
    ),
  },
  // Blades grow out of the rock in threes, each time where there were none.
  stoneSwords: {
    name: '石中生剑',
    from: 'itself',
    wait: 15,
    marks: [0, 1, 2].flatMap((turn) =>
      [0, 120, 240].flatMap((degrees) => ray(degrees + 60 * turn, [130 + 130 * turn], 600 * turn)),
    ),
  },
  // Past him on one side, and back on the other.
  gallop: {
    name: '来去如风',
    from: 'prey',
    wait: 14,
    marks: [
      ...lane(260, -130, 5, { aside: 75, each: 110 }),
      ...lane(-260, 130, 5, { aside: -75, each: 110, after: 1100 }),
    ],
  },
  // Two blows on the same place, and then the sparks fly.
  hammer: { name: '两锤一火', from: 'prey', wait: 17, marks: [[0, 0], [0, 0, 700], ...ring(6, 210, 0, 1500)] },
  // A word into each corner, and the full stop into the middle.
  recital: {
    name: '之乎者也',
    from: 'prey',
    wait: 15,
    marks: [...ring(4, 190, 450).map(([x, y, after]): Mark => [0.7 * (x - y), 0.7 * (x + y), after]), [0, 0, 1900]],
  },
  // Two eyes, and a body around them: whoever stands still between them isn't touched.
  eyes: { name: '点睛', from: 'prey', wait: 16, marks: [...row(0, [-160, 160]), ...ring(9, 290, 120, 500)] },
  // The roof comes down from the far end: run past him.
  shaft: {
    name: '塌井',
    from: 'itself',
    wait: 15,
    marks: [
      ...lane(520, -130, 4, { each: 260 }),
      ...lane(130, 160, 3, { aside: 150, after: 1300 }),
      ...lane(130, 160, 3, { aside: -150, after: 1300 }),
    ],
  },
  // Every second spoke, then the others, then the first again: turn with the wheel.
  prayerWheel: {
    name: '转经轮',
    from: 'prey',
    wait: 16,
    marks: [[0, 0], ...[0, 1, 2].flatMap((turn) => ring(6, 190, 0, 800 * turn).filter((_, i) => i % 2 === turn % 2))],
  },
  // It falls where it likes: look before you bend down.
  goldRain: {
    name: '撒金',
    from: 'prey',
    wait: 14,
    marks: Array.from({ length: 10 }, (_, i): Mark => [((i * 7) % 10) * 60 - 270, ((i * 3) % 10) * 60 - 270, 140 * i]),
  },
  // Every second compartment, and then the others.
  cabinet: {
    name: '多宝格',
    from: 'prey',
    wait: 16,
    marks: [-170, 0, 170].flatMap((toward, line) =>
      [-170, 0, 170].map((aside, i): Mark => [toward, aside, (line + i) % 2 ? 1000 : 0]),
    ),
  },
  // One more each time.
  bids: {
    name: '加价',
    from: 'itself',
    wait: 16,
    marks: [
      ...ray(0, [140, 300, 460]),
      ...[-35, 35].flatMap((degrees) => ray(degrees, [150, 310, 470], 800)),
      ...[-70, 0, 70].flatMap((degrees) => ray(degrees, [140, 300, 460], 1600)),
    ],
  },
  // Anger comes back to the same place: stay away from it.
  grudge: {
    name: '旧恨',
    from: 'prey',
    wait: 13,
    marks: [[0, 0], ...ring(4, 170, 0, 700), [0, 0, 1400], ...ring(4, 170, 0, 2100)],
  },
  // A fan opens from its middle.
  thousandWinds: {
    name: '一扇千风',
    from: 'itself',
    wait: 15,
    marks: [0, 25, 50, 75].flatMap((degrees, i) =>
      [...new Set([degrees, -degrees])].flatMap((side) => ray(side, [150, 310, 470], 420 * i)),
    ),
  },
  // Six arms, and then another six where the gaps were.
  snowflake: {
    name: '六出飞花',
    from: 'prey',
    wait: 16,
    marks: [0, 1].flatMap((turn) =>
      [0, 60, 120, 180, 240, 300].flatMap((degrees) => ray(degrees + 30 * turn, [170, 330], 1100 * turn)),
    ),
  },
  // When one rises the other sets: change over between them.
  twinMoons: {
    name: '双月',
    from: 'prey',
    wait: 16,
    marks: [1, -1].flatMap((side, moon) =>
      [[0, 0] as Mark, ...ring(6, 150)].map(([x, y]): Mark => [x, y * side + 160 * side, 1200 * moon]),
    ),
  },
  // A thrust, both wings, and last the whole hall but the place at his feet.
  supreme: {
    name: '天下无二',
    from: 'itself',
    wait: 17,
    marks: [
      ...lane(130, 150, 4),
      ...[-50, 50].flatMap((degrees) => ray(degrees, [150, 310], 900)),
      ...ring(7, 230, 0, 1900),
      ...ring(11, 390, 0, 1900),
    ],
  },
  // Stakes all around, with two gates.
  stockade: {
    name: '连环寨',
    from: 'prey',
    wait: 16,
    marks: [...ring(10, 260, 60).filter((_, i) => i % 5), [0, 0, 1200]],
  },
  // One bank of snow after the other, each wider than the last.
  avalanche: {
    name: '雪崩',
    from: 'itself',
    wait: 17,
    marks: [
      [130, 0],
      ...row(290, [-80, 80], 600),
      ...row(450, [-160, 0, 160], 1200),
      ...row(610, [-240, -80, 80, 240], 1800),
    ],
  },
  // Line after line is wiped out, towards him: step over into one that is gone.
  erasure: {
    name: '一笔勾销',
    from: 'prey',
    wait: 17,
    marks: [-260, -130, 0, 130].flatMap((toward, line) => row(toward, [-170, 0, 170], 550 * line)),
  },
  // From all four sides, one after the other, and then they meet: between two of them nothing stirs.
  fourWinds: {
    name: '四面来风',
    from: 'prey',
    wait: 15,
    marks: [...[0, 90, 180, 270].flatMap((degrees, side) => ray(degrees, [330, 180], 420 * side)), [0, 0, 1900]],
  },
  // It hunts the old year once around.
  yearEnd: { name: '岁除', from: 'itself', wait: 16, marks: [...ring(12, 260, 130), [0, 0, 1700]] },
};

/** By the numbers of their skills. */
export const moveOf = new Map(
  Object.entries(moves).map(([name, move]) => [moveIds[name as keyof typeof moveIds], move]),
);
