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
};

/** By the numbers of their skills. */
export const moveOf = new Map(
  Object.entries(moves).map(([name, move]) => [moveIds[name as keyof typeof moveIds], move]),
);
