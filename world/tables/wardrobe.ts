import type { Attributes } from './cells.ts';

/** Looks that one can win, each with the drawn figure that shows it. */

export interface Disguise {
  name: string;
  /** A drawn body of a player. */
  body: number;
  gives: Attributes;
}

export const disguises: readonly Disguise[] = [
  { name: '斗笠客', body: 1001, gives: { attack: 60, defence: 40, life: 800 } },
  { name: '夜行人', body: 1002, gives: { attack: 110, crit: 30, life: 900 } },
  { name: '梅花女侠', body: 2002, gives: { attack: 130, defence: 80, life: 1200 } },
  { name: '月下仙', body: 2003, gives: { attack: 180, defence: 110, life: 2000 } },
  { name: '一代宗师', body: 1003, gives: { attack: 240, defence: 150, life: 3000 } },
];

interface Worn {
  name: string;
  look: number;
  gives: Attributes;
}

export const cloaks: readonly Worn[] = [
  { name: '朱砂披风', look: 1, gives: { attack: 50, life: 600 } },
  { name: '夜行披风', look: 2, gives: { attack: 90, life: 1000 } },
];

export const pets: readonly Worn[] = [
  { name: '小雪狐', look: 1, gives: { attack: 40, dodge: 12 } },
  { name: '赤焰狐', look: 2, gives: { attack: 80, dodge: 20 } },
  { name: '九尾灵狐', look: 3, gives: { attack: 160, dodge: 40 } },
];

/** Light wings, by the number of the drawn pair. */
export const wings: readonly Worn[] = [
  { name: '流光羽', look: 101, gives: { life: 800 } },
  { name: '凤凰羽', look: 102, gives: { life: 1600 } },
  { name: '青鸾羽', look: 103, gives: { life: 2600 } },
];

export const divineWeapons = [
  { name: '湛卢', skills: ['仁剑无敌', '湛然一色'], gives: { attack: 60, holyDamage: 12 } },
  { name: '赤霄', skills: ['斩蛇', '赤霞漫天'], gives: { life: 700, critDamage: 40 } },
  { name: '承影', skills: ['有影无形', '晨昏一线'], gives: { crit: 40, holyDamage: 10 } },
  { name: '纯钧', skills: ['尊贵无双', '星汉西流'], gives: { defence: 50, critReduce: 40 } },
] as const satisfies readonly { name: string; skills: readonly string[]; gives: Attributes }[];

export interface Title {
  /** The page that lists it. */
  tab: number;
  name: string;
  colour: string;
  text: string;
  gives: Attributes;
  isItem?: boolean;
}

export const titles: readonly Title[] = [
  { tab: 1, name: '初入江湖', colour: 'ffffff', text: '完成师父交代的第一件事', gives: { life: 100 } },
  { tab: 1, name: '竹海游侠', colour: '00c957', text: '肃清翠微竹海的山贼', gives: { attack: 20, life: 200 } },
  { tab: 1, name: '踏雪无痕', colour: '3fa9f5', text: '走完寒山雪径', gives: { attack: 40, life: 400 } },
  {
    tab: 1,
    name: '守卷人',
    colour: 'ff9a2e',
    text: '集齐《山河卷》残页',
    gives: { attack: 120, defence: 80, life: 1200 },
  },
  { tab: 2, name: '小有名气', colour: '00c957', text: '成就点数达到100', gives: { defence: 20 } },
  { tab: 2, name: '名动一方', colour: '3fa9f5', text: '成就点数达到300', gives: { defence: 50, life: 300 } },
  { tab: 2, name: '天下皆知', colour: 'b565ff', text: '成就点数达到600', gives: { defence: 100, life: 800 } },
  { tab: 3, name: '擂台新秀', colour: '3fa9f5', text: '使用称号契激活', gives: { attack: 60 }, isItem: true },
  {
    tab: 3,
    name: '揽月台主',
    colour: 'ff4b4b',
    text: '使用称号契激活',
    gives: { attack: 160, crit: 40 },
    isItem: true,
  },
];

/** What people call one, by how much he is feared. */
export const ranksOfHonour = ['布衣', '少侠', '游侠', '豪侠', '大侠', '名侠', '宗师', '大宗师', '一代天骄'];
