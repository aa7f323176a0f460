import type { Picture } from '../art/ui/kit.ts';
import { chapters, type functionIcons, type itemIcons, type skillIcons } from '../art/ui/kit.ts';
import { roleSkills } from '../tables/skillIds.ts';
import { functionIcon, itemIcon, skillIcon } from './icons.ts';

type Frames = Record<string, string>;

const chapter = (name: keyof typeof chapters, pictures: readonly Picture[] = chapters[name]): Frames =>
  Object.fromEntries(pictures.map((picture) => [`image/${name}/${picture.name}.png`, picture.name]));

const numbers = (folder: string, numbers: Record<string, number>, picture: (use: string) => string): Frames =>
  Object.fromEntries(Object.entries(numbers).map(([use, number]) => [`${folder}${number}.png`, picture(use)]));

/** Characters as numbers in pictures ask for them: by themselves, but for two that no file name may have. */
const signs = { plus: 'add', minus: '-', times: '×', colon: 'maohao', percent: '%', wan: '万' };

const hands = ['power', 'damage', 'critical', 'healing', 'experience', 'countdown'];

const digits = (hand: string): Frames =>
  Object.fromEntries(
    [...[...'0123456789'].map((digit) => [digit, digit]), ...Object.entries(signs)].map(([name, sign]) => [
      `num/${hand}/${sign}.png`,
      `digit-${hand}-${name}`,
    ]),
  );

/** The frames of each atlas, and the kit's picture that each shows. A frame more is a line more. */
export const atlases: Readonly<Record<string, Frames>> = {
  public: {
    ...chapter('windows'),
    ...chapter('buttons'),
    ...chapter('cells'),
    ...chapter('bars'),
    ...Object.assign({}, ...hands.map(digits)),
    'image/coin/gold.png': 'item-gold-small',
    'image/coin/jade.png': 'item-jade-coin-small',
    'image/coin/copper.png': 'item-copper-small',
    'grid/74x74.png': 'spaced-cell-empty',
    'grid/lv.png': 'spaced-cell-quality-1',
    'grid/lan.png': 'spaced-cell-quality-2',
    'grid/zhi.png': 'spaced-cell-quality-3',
    'grid/huang.png': 'spaced-cell-quality-4',
    'grid/hong.png': 'spaced-cell-quality-5',
    'grid/fen.png': 'spaced-cell-quality-6',
    'image/default_head/90.png': 'portrait-sword',
    'image/00000/60.jpg': 'item-gift-small',
    'image/default_role.png': 'map-hero',
  },
  'other/zhujiemian': {
    ...chapter('hud'),
    ...chapter('portraits'),
    ...numbers('btn/function/', functionIcon, (use) => `hud-${use}`),
    ...numbers('btn/skill/', skillIcon, (use) => `skill-${use}`),
    // The skill bar asks by the skills' own numbers.
    ...Object.fromEntries(Object.entries(roleSkills).map(([id, { icon }]) => [`btn/skill/${id}.png`, `skill-${icon}`])),
    'image/new/touxiangkuang/4.png': 'portrait-sword',
    'image/new/touxiangkuang/3.png': 'portrait-fan',
  },
  'other/denglu': {
    'image/logo.png': 'logo-plaque',
    'image/mountains.png': 'ornament-mountains',
    'image/plum.png': 'ornament-plum',
  },
};

/** The frames of every atlas by its path under "res/ui/"; the icons of all items have one of their own, by their numbers. */
export const atlasFrames: Readonly<Record<string, Frames>> = {
  ...Object.fromEntries(Object.entries(atlases).map(([name, frames]) => [`image/${name}`, frames])),
  itemicon: numbers('', itemIcon, (use) => `item-${use}`),
};

export type ItemIconName = keyof typeof itemIcons;
export type SkillIconName = keyof typeof skillIcons;
export type FunctionIconName = keyof typeof functionIcons;
