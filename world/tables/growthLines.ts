import { lineNames } from '../../src/game/data/lineNames.ts';
import { lineFeatureIds } from '../../src/game/ways/lineFunctions.ts';
import type { ItemIconName } from '../content/atlases.ts';
import type { Attributes } from './cells.ts';

/** A growth line: a companion, a weapon or martial arts. Each of its ranks has a look of its own. */
export interface GrowthLine {
  type: number;
  /** The names of the looks, by rank. */
  ranks: readonly string[];
  icon: ItemIconName;
  /** Attributes of the first rank. */
  attributes: Attributes;
  /** Skills that it learns at the ranks of `skillRanks`. */
  skills: readonly string[];
  /** The icons of its four pieces of line gear. */
  pieces?: readonly ItemIconName[];
}

export const growthLines: readonly GrowthLine[] = [
  {
    type: 1,
    ranks: ['枣红马', '明驼', '九色鹿', '啸林虎', '六牙象', '负岳龟', '青鸾', '墨麒麟'],
    icon: 'mount-horse',
    attributes: { attack: 16, defence: 12, life: 210, moveSpeed: 20 },
    skills: ['追风', '踏云', '嘶鸣', '护驾'],
    pieces: ['saddle', 'harnessBell', 'bridle', 'stirrup'],
  },
  {
    type: 2,
    ranks: ['流萤剑', '寒星剑', '落英扇', '听雨琴', '盘龙棍', '碎月剑', '惊鸿扇', '山河剑'],
    icon: 'sword-long',
    attributes: { attack: 24, crit: 6 },
    skills: ['剑气', '破甲', '连斩', '碎影'],
    pieces: ['银鞘', 'dagger', 'knot-charm', 'jade-coin'],
  },
  {
    type: 3,
    ranks: ['墨儿', '砚秋', '知书', '抱琴', '听松', '问月', '临风', '忘机'],
    icon: 'scripture',
    attributes: { attack: 16, life: 180 },
    skills: ['研墨', '掷笔', '点睛', '泼墨'],
    pieces: ['hairpin', 'robe', 'boots', 'gloves'],
  },
  {
    type: 4,
    ranks: ['小毛驴', '青牛', '卷云羊', '苍狼', '雪狐', '三足金蟾', '食铁兽', '金鬃兽'],
    icon: 'mount-deer',
    attributes: { defence: 16, life: 240 },
    skills: ['负重', '护主', '奔云', '踏月'],
    pieces: ['helmet', 'stirrup', 'boots', 'saddle'],
  },
  {
    type: 5,
    ranks: ['游丝龙', '青蚨龙', '衔烛龙', '卧云龙', '点墨龙', '听潮龙', '破壁龙', '画中龙'],
    icon: 'dragon-orb',
    attributes: { attack: 18, holyDamage: 5 },
    skills: ['吐珠', '摆尾', '破壁', '腾云'],
    pieces: ['feather', 'wings-white', 'dragon-orb', 'wings-flame'],
  },
  {
    type: 6,
    ranks: ['听雨诀', '翠竹劲', '寒山掌', '流云步', '揽月手', '落墨指', '泼墨功', '山河经'],
    icon: 'manual',
    attributes: { attack: 16, defence: 12 },
    skills: ['凝神', '归元', '入墨', '听息'],
    pieces: ['听雨诀', '寒山掌', 'scripture', '落墨指'],
  },
  {
    type: 7,
    ranks: ['竹鞘', '木鞘', '铜鞘', '银鞘', '玉鞘', '鲛皮鞘', '龙鳞鞘', '无鞘'],
    icon: 'bamboo',
    attributes: { defence: 16, antiCrit: 6 },
    skills: ['藏锋', '养剑', '出鞘', '归鞘'],
  },
  {
    type: 8,
    ranks: ['落花', '流萤', '涟漪', '飞雪', '星屑', '莲步', '火云', '墨痕'],
    icon: 'boots',
    attributes: { dodge: 8, life: 150 },
    skills: ['轻身', '无痕', '踏雪', '凌波'],
    pieces: ['星屑', '涟漪', '火云', '莲步'],
  },
  {
    type: 9,
    ranks: ['起手', '问路', '分花', '拂柳', '断水', '穿云', '惊涛', '归海'],
    icon: 'brush',
    attributes: { attack: 20, critDamage: 20 },
    skills: ['虚招', '实招', '杀招', '破招'],
    pieces: ['spear', 'mortar', 'yin-yang', 'manual'],
  },
  {
    type: 10,
    ranks: ['小青', '小白', '阿萤', '阿霜', '流苏', '朱砂', '青黛', '留白'],
    icon: 'yin-yang',
    attributes: { attack: 20, hit: 7 },
    skills: ['附剑', '灵犀', '人剑合一', '剑舞'],
    pieces: ['pearl', 'crystal', 'wings-cloud', 'rune-stone'],
  },
];

/** The growth lines that can be advanced on this server: all but the scabbard (type 7). */
export const openLines = growthLines.filter(({ type }) => type in lineFeatureIds);

/** The rank that brings each skill. */
export const skillRanks = [1, 2, 4, 6];
export const lineName = (type: number): string => lineNames[type].name;

export const rankCount = 8;
export const starCount = 10;

// Item ids: the material for advancing, and the two kinds of pills
export const lineMaterial = (type: number): number => 5000 + type;
export const potentialPill = (type: number): number => 5100 + type;
export const transformationPill = (type: number): number => 5200 + type;
export const lineSkill = (type: number, number: number): number => 6000 + type * 10 + number;
export const linePiece = (type: number, grade: number, slot: number): number =>
  300_000 + type * 1000 + grade * 10 + slot;
