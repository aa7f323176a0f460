import type { Attributes } from './cells.ts';
import type { FieldMonsterName } from './monsters.ts';
import { findNamed } from './rows.ts';

/** A deed done so many times. With `monsters` or `taskCondition`, only those monsters or that quest count. */
export interface DeedGoal {
  deed: 'kill' | 'task' | 'escort';
  count: number;
  monsters?: readonly FieldMonsterName[];
  task?: number;
}
/** What a player must have done for a title. */
export type TitleCondition =
  DeedGoal | { level: number } | { friends: number } | { leads: true } | { achievements: true };

export interface Title {
  /** The page of the title window that lists it. */
  tab: number;
  name: string;
  /** From 0 to 5, the rarest. */
  grade: number;
  text: string;
  attributes: Attributes;
  condition?: TitleCondition;
  /** Set if an item gives the title. Its text says where the item comes from, if no table does. */
  itemSource?: string;
}

const killCondition = (count: number, ...monsters: FieldMonsterName[]): TitleCondition => ({
  deed: 'kill',
  count,
  ...(monsters.length && { monsters }),
});
const byAchievements: TitleCondition = { achievements: true };
const taskCondition = (id: number): TitleCondition => ({ deed: 'task', count: 1, task: id });

// biome-ignore format: one title a line
export const titles: readonly Title[] = [
  { tab: 1, name: '初入江湖', grade: 0, text: '完成师父交代的第一件事', attributes: { life: 30 }, condition: taskCondition(10_001) },
  { tab: 1, name: '竹海游侠', grade: 1, text: '击败三十名黑风山贼', attributes: { attack: 6, life: 60 }, condition: killCondition(30, 'bandit') },
  { tab: 1, name: '踏雪无痕', grade: 2, text: '走完雪径，听过雪虎吟风', attributes: { attack: 12, life: 120 }, condition: taskCondition(10_041) },
  { tab: 1, name: '守卷人', grade: 4, text: '寻回《山河卷》残页', attributes: { attack: 35, defence: 24, life: 360 }, condition: taskCondition(10_043) },
  { tab: 1, name: '执笔山河', grade: 5, text: '在卷上落下最后一笔', attributes: { attack: 60, defence: 40, life: 720 }, condition: taskCondition(10_116) },
  { tab: 2, name: '小有名气', grade: 1, text: '成就点数达到100', attributes: { defence: 6 }, condition: byAchievements },
  { tab: 2, name: '名动一方', grade: 2, text: '成就点数达到300', attributes: { defence: 16, life: 90 }, condition: byAchievements },
  { tab: 2, name: '天下皆知', grade: 3, text: '成就点数达到600', attributes: { defence: 30, life: 240 }, condition: byAchievements },
  { tab: 2, name: '初露锋芒', grade: 0, text: '达到10级', attributes: { attack: 3, life: 30 }, condition: { level: 10 } },
  { tab: 2, name: '独当一面', grade: 2, text: '达到30级', attributes: { attack: 12, life: 120 }, condition: { level: 30 } },
  { tab: 2, name: '名震江湖', grade: 4, text: '达到60级', attributes: { attack: 30, life: 300 }, condition: { level: 60 } },
  { tab: 2, name: '登峰造极', grade: 5, text: '达到100级', attributes: { attack: 70, defence: 50, life: 900 }, condition: { level: 100 } },
  { tab: 3, name: '除暴安良', grade: 0, text: '击败一百个敌人', attributes: { attack: 4 }, condition: killCondition(100) },
  { tab: 3, name: '千里独行', grade: 2, text: '击败两千个敌人', attributes: { attack: 14 }, condition: killCondition(2000) },
  { tab: 3, name: '万夫莫敌', grade: 4, text: '击败两万个敌人', attributes: { attack: 40, crit: 9 }, condition: killCondition(20_000) },
  { tab: 3, name: '黑风克星', grade: 1, text: '击败山贼头目雷彪十次', attributes: { defence: 9 }, condition: killCondition(10, 'chief') },
  { tab: 3, name: '爆竹声声', grade: 2, text: '降伏年兽三次', attributes: { life: 150 }, condition: killCondition(3, 'glutton') },
  { tab: 3, name: '雪岭伏虎', grade: 3, text: '击败踏雪炎虎十次', attributes: { attack: 24, life: 180 }, condition: killCondition(10, 'fireTiger') },
  { tab: 4, name: '擂台新秀', grade: 2, text: '揽月台的蒙面剑客输了，偶尔会留下战书', attributes: { attack: 18 }, itemSource: '' },
  { tab: 4, name: '揽月台主', grade: 5, text: '胜过揽月台主·白无痕，他偶尔会让出名号', attributes: { attack: 50, crit: 12 }, itemSource: '' },
  { tab: 4, name: '灯火阑珊', grade: 3, text: '守卫京城大胜，满城灯火为你而明', attributes: { life: 270 }, itemSource: '守卫京城，击退最后一波叛军' },
  { tab: 4, name: '月下对酌', grade: 3, text: '结交五位好友', attributes: { defence: 28 }, condition: { friends: 5 } },
  { tab: 4, name: '富甲一方', grade: 4, text: '追上招财金猊三十次', attributes: { defence: 24, life: 240 }, condition: killCondition(30, 'treasure') },
  { tab: 4, name: '武林盟主', grade: 5, text: '登顶战力榜', attributes: { attack: 60, defence: 40, life: 600 }, condition: { leads: true } },
  { tab: 2, name: '一代宗师', grade: 4, text: '成就点数达到1000', attributes: { attack: 18, defence: 30, life: 240 }, condition: byAchievements },
  { tab: 2, name: '江湖传说', grade: 5, text: '成就点数达到1600', attributes: { attack: 35, defence: 40, life: 480 }, condition: byAchievements },
  { tab: 2, name: '初生之犊', grade: 1, text: '完成「初出茅庐」所有成就', attributes: { attack: 5, life: 30 }, condition: byAchievements },
  { tab: 2, name: '江湖行者', grade: 1, text: '完成「江湖历练」所有成就', attributes: { attack: 7, life: 60 }, condition: byAchievements },
  { tab: 2, name: '义薄云天', grade: 2, text: '完成「侠义武林」所有成就', attributes: { defence: 12, life: 90 }, condition: byAchievements },
  { tab: 2, name: '榜上有名', grade: 2, text: '完成「小有名次」所有成就', attributes: { attack: 16, life: 90 }, condition: byAchievements },
  { tab: 2, name: '以武会友', grade: 3, text: '完成「武林争霸」所有成就', attributes: { attack: 24, life: 150 }, condition: byAchievements },
  { tab: 2, name: '高朋满座', grade: 3, text: '完成「江湖闻名」所有成就', attributes: { defence: 24, life: 210 }, condition: byAchievements },
  { tab: 2, name: '万里扬名', grade: 4, text: '完成「声名远扬」所有成就', attributes: { attack: 35, life: 300 }, condition: byAchievements },
  { tab: 2, name: '威震武林', grade: 5, text: '完成「威震武林」所有成就', attributes: { attack: 60, defence: 40, life: 600 }, condition: byAchievements },
  { tab: 4, name: '狠角色', grade: 2, text: '押送物资十次', attributes: { defence: 18, life: 120 }, condition: { deed: 'escort', count: 10 } },
];

/** True for titles with an animated picture. */
export const isAnimated = ({ grade }: Title): boolean => grade === 5;

export const titleTabs = ['江湖', '成就', '战功', '活动'];
/** The id of the title with this name. */
export const titleId = (name: string): number => titles.indexOf(findNamed(titles, name)) + 1;
