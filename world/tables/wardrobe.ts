import type { Attributes } from './cells.ts';

// Looks that players can unlock, each with the number of its picture

/** The body of a player in these clothes: odd for men, even for women. Clothes 0 are those of a new role. */
export const bodyOfClothes = (clothes: number, job: number): number => 2 * clothes + 2 - (job % 2);
const gearGradeCount = 10;
// Numbers of clothes: first those of each grade of gear, then the outfits
export const clothesOfGrade = (grade: number): number => grade;
export const clothesOfOutfit = (outfit: number): number => gearGradeCount + outfit;

/** The picture of a weapon, which differs by job. `look` counts from 1. */
export const weaponPictureOf = (look: number, job: number): number => 200 - 100 * (job % 2) + look;
const swordLookByGrade = [1, 1, 2, 2, 6, 6, 6, 8, 8, 8];
const fanLookByGrade = [3, 3, 3, 3, 7, 7, 7, 7, 7, 7];
export const weaponPictureOfGrade = (grade: number, job: number): number =>
  weaponPictureOf((job % 2 ? swordLookByGrade : fanLookByGrade)[grade - 1], job);

export interface Outfit {
  name: string;
  /** The number of the item that unlocks it (衣匣). Players have these items: a new outfit takes the next free number. */
  itemNumber: number;
  attributes: Attributes;
  text: string;
  /** The source of its item, if it is in no table. */
  source?: string;
}

/** Clothes that are worn for their looks. */
// biome-ignore format: one outfit a line
export const outfits: readonly Outfit[] = [
  { name: '听雨初见', itemNumber: 1, attributes: { life: 30 }, text: '师父压在箱底的一身旧衣，洗得发白，针脚还密。' },
  { name: '浪迹天涯', itemNumber: 2, attributes: { attack: 12, life: 150 }, text: '领口磨破了三回，回回都是自己缝的。' },
  { name: '踏雪寻梅', itemNumber: 3, attributes: { defence: 18, life: 270 }, text: '寒山深处的梅花染就，走过处有余香。' },
  { name: '墨染山河', itemNumber: 4, attributes: { attack: 28, defence: 18, life: 360 }, text: '以《山河卷》的残墨染成，衣上山水会动。' },
  { name: '良辰吉日', itemNumber: 5, attributes: { attack: 35, life: 480 }, text: '红烛高照，佳期如梦，嫁妆箱却丢在了大漠。' },
  { name: '君临天下', itemNumber: 6, attributes: { attack: 50, defence: 35, life: 720 }, text: '守得住一城灯火，方披得上这身锦袍。', source: '守卫京城，击退最后一波叛军' },
];

/** Weapons that are worn for their looks. */
// biome-ignore format: one weapon a line
export const showWeapons: readonly (Outfit & { look: number })[] = [
  { name: '落英缤纷', look: 3, itemNumber: 7, attributes: { attack: 12 }, text: '开合之间，落英满袖。' },
  { name: '夜雨瑶琴', look: 4, itemNumber: 8, attributes: { attack: 24 }, text: '琴声一起，满城听雨。' },
  { name: '盘龙定海', look: 5, itemNumber: 9, attributes: { attack: 24 }, text: '一棍在手，江海不惊。' },
  { name: '碎月清辉', look: 6, itemNumber: 10, attributes: { attack: 35 }, text: '出手之处，映着半轮残月。' },
  { name: '惊鸿照影', look: 7, itemNumber: 11, attributes: { attack: 35 }, text: '扇面一展，惊鸿掠水。' },
  { name: '山河在握', look: 8, itemNumber: 12, attributes: { attack: 45 }, text: '万里山河，都在这一挥之间。' },
];

interface Look {
  name: string;
  look: number;
  attributes: Attributes;
}

export const cloaks: readonly Look[] = [
  { name: '朱砂披风', look: 1, attributes: { attack: 16, life: 180 } },
  { name: '墨云遮天', look: 2, attributes: { attack: 28, life: 300 } },
  { name: '剑起微澜', look: 3, attributes: { attack: 45, defence: 28, life: 540 } },
];

export const pets: readonly Look[] = [
  { name: '小雪狐', look: 1, attributes: { attack: 12, dodge: 4 } },
  { name: '小朱雀', look: 2, attributes: { attack: 24, dodge: 6 } },
  { name: '九尾灵狐', look: 3, attributes: { attack: 50, dodge: 12 } },
  { name: '捣药玉兔', look: 4, attributes: { attack: 35, crit: 9 } },
  { name: '小白虎', look: 5, attributes: { defence: 40, life: 480, antiCrit: 9 } },
  { name: '小年兽', look: 6, attributes: { attack: 65, life: 720, expBonus: 300 } },
];

/** Attributes for the skill that each cloak gives. */
export const cloakSkillAttributes: Attributes = { attack: 8, critDamage: 10 };

/** Looks of light wings. */
export const wings: readonly Look[] = [
  { name: '流光羽', look: 101, attributes: { life: 240 } },
  { name: '凤凰羽', look: 102, attributes: { life: 480 } },
  { name: '青鸾羽', look: 103, attributes: { life: 780 } },
];

export const divineWeapons = [
  { name: '湛卢', skills: ['仁剑无敌', '湛然一色'], attributes: { attack: 18, holyDamage: 4 } },
  { name: '赤霄', skills: ['斩蛇', '赤霞漫天'], attributes: { life: 210, critDamage: 12 } },
  { name: '承影', skills: ['有影无形', '晨昏一线'], attributes: { crit: 12, holyDamage: 3 } },
  { name: '纯钧', skills: ['尊贵无双', '星汉西流'], attributes: { defence: 16, critReduce: 12 } },
] as const satisfies readonly { name: string; skills: readonly string[]; attributes: Attributes }[];

/** Head titles (头衔), by combat power. */
export const headTitles = ['布衣', '少侠', '游侠', '豪侠', '大侠', '名侠', '宗师', '大宗师', '一代天骄'];
