import { effects as effectList, type effects, renderEffect } from '../art/figure/effects.ts';
import { actionsOf, type Direction, directions, type Look, renderAction } from '../art/figure/figure.ts';
import { backWear, beasts, companions, enemies, men, people, weapons, women } from '../art/figure/looks.ts';
import { type Files, json, png } from './files.ts';
import type { Drawn } from './packing.ts';
import { pack } from './packing.ts';

/** The game's names of actions beside the art's, where they differ. */
const otherActions: Record<string, string> = {
  waterstand: 'stand',
  waterwalk: 'walk',
  parry: 'stand',
  parry2: 'stand',
  kneel: 'injured',
  kneel2: 'injured',
  rideattack: 'ridestand',
  stand2: 'stand',
  stand5: 'stand',
};

export interface Figure {
  look: Look;
  /** The art's action for each of the game's that this figure has. */
  actions: Record<string, string>;
}

function figure(look: Look, wanted?: Record<string, string>): Figure {
  const own = actionsOf(look);
  const actions = wanted ?? {
    ...Object.fromEntries(Object.keys(own).map((name) => [name, name])),
    ...Object.fromEntries(Object.entries(otherActions).filter(([name, from]) => from in own && !(name in own))),
  };
  return { look, actions };
}

const bodies = [men.disciple, women.disciple] as const;

/** Bodies of players by number: the first two are what a new role wears, by job. */
export const playerBodies = {
  1: men.disciple,
  2: women.disciple,
  3: men.wanderer,
  4: women.crimson,
  1001: men.wanderer,
  1002: men.nightBlade,
  1003: men.grandmaster,
  2001: women.crimson,
  2002: women.plum,
  2003: women.moonlight,
  1142: men.grandmaster,
  1143: women.crimson,
} as const;

export const monsterBodies = {
  1: { kind: 'beast', beast: beasts.boar },
  2: { kind: 'beast', beast: beasts.wolf },
  3: { kind: 'beast', beast: beasts.tiger },
  4: { kind: 'beast', beast: beasts.deer },
  5: { kind: 'beast', beast: beasts.fox },
  6: { kind: 'beast', beast: beasts.nian },
  11: enemies.bandit,
  12: enemies.banditChief,
  13: enemies.assassin,
  14: enemies.soldier,
} as const satisfies Record<number, Look>;

export const npcBodies = {
  1: people.elder,
  2: people.blacksmith,
  3: people.herbalist,
  4: people.merchant,
  5: people.guard,
  6: people.innkeeper,
  7: people.scholar,
  8: people.nun,
} as const satisfies Record<number, Look>;

const walking = { stand: 'stand', walk: 'walk' };
const cloaked = { stand: 'stand', walk: 'walk', attack: 'attack' };
const riding = { stand: 'ridestand', walk: 'ridewalk', attack: 'ridestand' };
const mounts = { 1: beasts.horse, 2: beasts.deer, 3: beasts.tiger } as const;

function bySex(
  number: (sex: number, kind: number) => number,
  kinds: readonly ((dress: (typeof bodies)[number]) => Figure)[],
) {
  return Object.fromEntries(
    bodies.flatMap((dress, sex) => kinds.map((make, kind) => [number(sex + 1, kind + 1), make(dress)])),
  );
}

const under = (folder: string, list: Record<string, Figure>) =>
  Object.entries(list).map(([number, made]): [string, Figure] => [`${folder}/${number}`, made]);
const looks = (list: Record<string, Look>, actions?: Record<string, string>) =>
  Object.fromEntries(Object.entries(list).map(([number, look]) => [number, figure(look, actions)]));

/** Every figure and part of one by its folder under "res/animation/". */
export const figures: ReadonlyMap<string, Figure> = new Map([
  ...under(
    'player',
    looks(Object.fromEntries(Object.entries(playerBodies).map(([n, dress]) => [n, { kind: 'player', dress }]))),
  ),
  ...under('monster', looks(monsterBodies)),
  ...under('npc', looks(npcBodies)),
  ...under(
    'parts/flashweapon',
    bySex(
      (sex, kind) => sex * 100 + kind,
      Object.values(weapons).map((weapon) => (dress) => figure({ kind: 'weapon', dress, weapon })),
    ),
  ),
  ...under(
    'parts/wing',
    bySex(
      (sex, kind) => sex * 100 + kind,
      [backWear.whiteWings, backWear.phoenixWings].map(
        (wear) => (dress) => figure({ kind: 'backWear', dress, wear }, { stand2: 'stand' }),
      ),
    ),
  ),
  ...under(
    'parts/pifeng',
    bySex(
      (sex, kind) => sex * 1000 + kind,
      [backWear.cinnabarCloak, backWear.nightCloak].map(
        (wear) => (dress) => figure({ kind: 'backWear', dress, wear }, cloaked),
      ),
    ),
  ),
  ...Object.entries(mounts).flatMap(([number, beast]) =>
    (['front', 'behind'] as const).map((layer): [string, Figure] => [
      `parts/mounts/${number}/${layer === 'front' ? 'up' : 'down'}`,
      figure({ kind: 'mount', beast, rider: men.disciple, layer }, riding),
    ]),
  ),
  ...under('parts/attendant', looks({ 1: companions.bookBoy }, walking)),
  ...under('parts/jingling', looks({ 1: companions.spirit }, walking)),
  ...under('parts/chongwu', looks({ 1: companions.fox }, walking)),
  ...under('parts/dragon', looks({ 1: companions.dragon }, walking)),
]);

export type EffectName = keyof typeof effects;

/** Effects by their folder under "res/animation/effect/". */
export const effectFolders: Readonly<Record<string, EffectName>> = {
  'skill/1': 'slash',
  'skill/2': 'slashFalling',
  'skill/3': 'slashCross',
  'skill/4': 'palmWave',
  'skill/5': 'spark',
  'skill/6': 'heal',
  'other/levelup': 'levelUp',
  'other/teleport': 'teleport',
  'other/dust': 'dust',
};

interface Playing {
  frames: Drawn[];
  directions: number;
  interval: number;
  loops: boolean;
  additive?: boolean;
}

async function animation(
  paths: readonly string[],
  { frames, directions, interval, loops, additive }: Playing,
): Promise<Files> {
  const sheet = pack(frames);
  // One size for the whole action: the widest frame's, which keeps every centre where it is.
  const size = sheet.frames.reduce(
    ({ width, height }, { sourceSize }) => ({
      width: Math.max(width, sourceSize.width),
      height: Math.max(height, sourceSize.height),
    }),
    { width: 0, height: 0 },
  );
  const description = {
    frames: sheet.frames.map(({ name, rect, rotated, offset }) => ({ name, rect, rotated, offset })),
    sourceSize: size,
    mdirnum: directions,
    mloop: loops ? '1' : '0',
    minterval: interval,
    blendMode: additive ? 1 : 0,
  };
  const [text, picture] = [json(description), await png(sheet.canvas)];
  return Object.fromEntries(
    paths.flatMap((path) => [
      [`${path}.json`, text],
      [`${path}.png`, picture],
    ]),
  );
}

/** Under which names a figure plays one of the art's actions: some serve for several. */
export const actionPaths = (folder: string, from: string): string[] =>
  Object.entries(figures.get(folder)!.actions)
    .filter(([, drawn]) => drawn === from)
    .map(([action]) => `res/animation/${folder}/${action}/${action}`);

/** One action of one figure, in its five directions. */
export function drawAction(folder: string, from: string): Promise<Files> {
  const { look } = figures.get(folder)!;
  const { frames: count, interval, loops } = actionsOf(look)[from];
  const frames = directions.flatMap((direction: Direction) =>
    Array.from(
      { length: count },
      (_, frame): Drawn => ({
        name: `${direction}_${frame}`,
        ...renderAction(look, from, direction, frame),
      }),
    ),
  );
  return animation(actionPaths(folder, from), { frames, directions: directions.length, interval, loops });
}

export function drawEffect(folder: string): Promise<Files> {
  const name = effectFolders[folder];
  const { frames: count, interval, additive } = effectList[name];
  const frames = Array.from(
    { length: count },
    (_, frame): Drawn => ({ name: `${frame}`, ...renderEffect(name, frame) }),
  );
  return animation([`res/animation/effect/${folder}/stand5/stand5`], {
    frames,
    directions: 1,
    interval,
    loops: false,
    additive,
  });
}
