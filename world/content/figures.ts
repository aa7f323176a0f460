import type { effects } from '../art/figure/effects.ts';
import { actionsOf, type Look } from '../art/figure/figure.ts';
import { backWear, beasts, companions, enemies, men, people, weapons, women } from '../art/figure/looks.ts';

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
