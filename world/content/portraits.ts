import type { Frame } from '../art/figure/bust.ts';
import { companions } from '../art/figure/companions.ts';
import type { Look } from '../art/figure/figure.ts';
import { disguises } from '../tables/wardrobe.ts';
import { monsterBodies, playerBodies } from './figures.ts';

export type Portraits = Readonly<Record<string, readonly [Look, Frame]>>;

const gold = '#ecc66a';
const grounds = { monster: '#c9a58a', disguise: '#a9bfc0', pet: '#b9cf9d' };

const all = (folder: string, list: Readonly<Record<number, Look>>, frame: Frame, prefix = ''): Portraits =>
  Object.fromEntries(Object.entries(list).map(([number, look]) => [`${folder}${prefix}${number}.png`, [look, frame]]));

const numbered = (list: readonly Look[]): Record<number, Look> =>
  Object.fromEntries(list.map((look, i) => [i + 1, look]));

const disguised = numbered(
  disguises.map(({ body }): Look => ({ kind: 'player', dress: playerBodies[body as keyof typeof playerBodies] })),
);
const pets = numbered(companions.foxes);

/** Frames that show somebody, by atlas; they stand beside what `atlases` lists there. */
export const portraits: Readonly<Record<string, Portraits>> = {
  'other/head': {
    ...all('monster/', monsterBodies, { size: 74, ground: grounds.monster, ring: gold }),
    ...all('yirong/', disguised, { size: 74, ground: grounds.disguise, ring: gold }),
  },
  'other/ziyuanxian': {
    ...all('yirongtouxiang/', disguised, { size: 74, ground: grounds.disguise, ring: gold }),
    ...all('chongwutouxiang/', pets, { size: 74, ground: grounds.pet, ring: gold }),
  },
  'other/shijieboss': {
    ...all('image/head/', monsterBodies, { size: 88, ground: grounds.monster, ring: gold }),
    // Plain, and lit when it is chosen.
    ...all('image/touxiang3/', monsterBodies, { size: 84, ground: grounds.monster, ring: '#9a8a70' }),
    ...all('image/touxiang3/', monsterBodies, { size: 84, ground: '#f0c46a', ring: gold }, '0'),
    ...all('image/da/', monsterBodies, { size: 220, whole: true }),
  },
  'other/tujianxitong': all('image/boss/', monsterBodies, { size: 150, whole: true }),
};
