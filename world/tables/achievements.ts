import { Q_achievement } from '../../src/game/data/bean/achievements.ts';
import { goodsText } from './cells.ts';
import { item } from './items.ts';
import { rows } from './rows.ts';
import { titleId } from './titles.ts';

/** Kinds of achievements: the number, which also names the picture, and the text. "{@}" stands for the goal. */
export const achievementKinds = {
  level: [1, '达到{@}级'],
  tasks: [2, '完成{@}个任务'],
  kills: [3, '击败{@}名敌人'],
  leaders: [4, '击败{@}名首领'],
  dungeons: [5, '通关副本{@}次'],
  forging: [6, '装备强化总等级达到{@}'],
  gems: [7, '镶嵌宝石总等级达到{@}'],
  mount: [8, '坐骑达到{@}阶'],
  friends: [9, '拥有{@}名好友'],
  duels: [10, '英雄榜获胜{@}场'],
  errands: [11, '完成{@}次帮派差事'],
  tower: [12, '问鼎江湖登上{@}层'],
  lines: [13, '各路养成总阶数达到{@}'],
  pets: [14, '收服{@}只灵宠'],
  escorts: [16, '押送物资{@}次'],
  bosses: [17, '讨伐世界首领{@}次'],
  sales: [18, '在集市卖出{@}件货物'],
  circle: [19, '太玄阵达到{@}级'],
  titles: [20, '拥有{@}个称号'],
  raids: [21, '通关多人副本{@}次'],
  skills: [22, '武功总等级达到{@}'],
} as const;

export type AchievementKind = keyof typeof achievementKinds;

interface Chapter {
  name: string;
  /** The title for completing the chapter. */
  title: string;
  deeds: readonly (readonly [AchievementKind, goal: number, name: string])[];
}

// biome-ignore format: three deeds a line
const chapters: readonly Chapter[] = [
  { name: '初出茅庐', title: '初生之犊', deeds: [
    ['level', 10, '初窥门径'], ['level', 20, '登堂入室'], ['tasks', 5, '跑腿小厮'],
    ['tasks', 20, '热心肠'], ['kills', 50, '小试牛刀'], ['kills', 200, '剑下生风'],
    ['leaders', 3, '初见巨兽'], ['forging', 10, '千锤'], ['mount', 2, '初次上马'],
    ['skills', 8, '初学乍练'], ['friends', 1, '一见如故'], ['titles', 2, '有名有姓'],
  ] },
  { name: '江湖历练', title: '江湖行者', deeds: [
    ['level', 30, '小有所成'], ['tasks', 50, '侠义心肠'], ['kills', 1000, '百战之身'],
    ['leaders', 20, '屠兽人'], ['dungeons', 5, '探路者'], ['dungeons', 30, '副本常客'],
    ['forging', 50, '百炼成钢'], ['gems', 5, '小有珠光'], ['tower', 5, '听风登楼'],
    ['circle', 3, '日日不辍'], ['lines', 4, '齐头并进'], ['escorts', 3, '走镖的人'],
  ] },
  { name: '侠义武林', title: '义薄云天', deeds: [
    ['level', 40, '炉火纯青'], ['tasks', 150, '有求必应'], ['kills', 3000, '千人斩'],
    ['leaders', 60, '首领克星'], ['bosses', 5, '闻鼓而动'], ['errands', 10, '帮中好手'],
    ['escorts', 15, '镖路熟客'], ['raids', 3, '三人行'], ['circle', 6, '阵法初成'],
    ['skills', 24, '招招有力'], ['gems', 20, '珠光宝气'], ['mount', 3, '马上英雄'],
  ] },
  { name: '小有名次', title: '榜上有名', deeds: [
    ['level', 45, '渐入佳境'], ['duels', 5, '初登榜单'], ['duels', 20, '拳脚见真章'],
    ['tower', 10, '更上一层'], ['bosses', 15, '屠龙有份'], ['forging', 100, '削铁如泥'],
    ['titles', 6, '头衔傍身'], ['lines', 12, '样样不落'], ['sales', 1, '开张大吉'],
    ['friends', 5, '四海之内'], ['dungeons', 100, '轻车熟路'], ['raids', 10, '配合无间'],
  ] },
  { name: '武林争霸', title: '以武会友', deeds: [
    ['level', 50, '独步一方'], ['duels', 60, '擂台老手'], ['bosses', 40, '虎口夺食'],
    ['leaders', 200, '屠尽凶顽'], ['kills', 8000, '剑不归鞘'], ['tower', 15, '风雨登楼'],
    ['gems', 50, '满身琳琅'], ['escorts', 40, '镖旗不倒'], ['skills', 48, '融会贯通'],
    ['lines', 20, '内外兼修'], ['mount', 4, '追风逐电'], ['circle', 10, '阴阳流转'],
  ] },
  { name: '江湖闻名', title: '高朋满座', deeds: [
    ['level', 60, '出神入化'], ['friends', 15, '知交遍天下'], ['sales', 10, '买卖兴隆'],
    ['titles', 10, '名号响亮'], ['errands', 60, '帮中栋梁'], ['raids', 30, '肝胆相照'],
    ['tasks', 400, '一诺千金'], ['pets', 2, '万物有灵'], ['escorts', 90, '四海通行'],
    ['forging', 180, '神工妙手'], ['duels', 120, '百战百胜'], ['dungeons', 300, '如履平地'],
  ] },
  { name: '声名远扬', title: '万里扬名', deeds: [
    ['level', 70, '一代高手'], ['tower', 25, '高处不胜寒'], ['bosses', 100, '百兽避让'],
    ['kills', 20_000, '万夫莫敌'], ['leaders', 500, '群魔丧胆'], ['gems', 100, '宝气冲天'],
    ['mount', 6, '踏云而行'], ['lines', 40, '百川归海'], ['skills', 80, '炉火自成'],
    ['sales', 40, '富贾一方'], ['errands', 200, '与帮同心'], ['circle', 18, '太极生两仪'],
  ] },
  { name: '威震武林', title: '威震武林', deeds: [
    ['level', 90, '登峰造极'], ['duels', 300, '独占鳌头'], ['tower', 40, '问鼎江湖'],
    ['bosses', 300, '镇岳伏波'], ['kills', 60_000, '一剑霜寒'], ['leaders', 1500, '天下无魔'],
    ['forging', 300, '鬼斧神工'], ['gems', 180, '星河满身'], ['mount', 8, '御风万里'],
    ['lines', 70, '万法归宗'], ['titles', 16, '名满天下'], ['raids', 120, '生死之交'],
  ] },
];

/** Titles for a total of achievement points. */
const milestones = [
  { name: '小有名气', points: 100 },
  { name: '名动一方', points: 300 },
  { name: '天下皆知', points: 600 },
  { name: '一代宗师', points: 1000 },
  { name: '江湖传说', points: 1600 },
];
const overviewPage = 1;
/** For one achievement, by its chapter. */
const pointsByChapter = [10, 10, 15, 15, 20, 20, 25, 30];

export const achievements = rows(Q_achievement, [
  ...milestones.map(({ name, points }, i) => ({
    q_id: i + 1,
    q_subfield: overviewPage,
    q_subfield_name: '成就总览',
    q_smaller_subfield: 1,
    q_smaller_subfield_name: '成就总览',
    q_title_show: titleId(name),
    q_name: name,
    q_introduce: `成就点数达到${points}`,
    q_value: points,
    q_reward: goodsText([item.freeGold, 10 * (i + 1)]),
    q_reward_type: 1,
  })),
  ...chapters.flatMap(({ name: chapter, title, deeds }, i) =>
    deeds.map(([what, goal, name], j) => ({
      q_id: 100 * (i + 1) + j,
      q_subfield: i + 2,
      q_subfield_name: chapter,
      q_smaller_subfield: 1,
      q_smaller_subfield_name: chapter,
      q_title_show: titleId(title),
      q_name: name,
      q_introduce: achievementKinds[what][1].replace('{@}', String(goal)),
      q_type: achievementKinds[what][0],
      q_value: goal,
      q_num: pointsByChapter[i],
      q_reward: goodsText([item.freeGold, 5 * (i + 1)]),
    })),
  ),
]);
