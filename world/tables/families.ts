import type { PlaceName } from '../content/places.ts';

/** Notices of guilds whose leader is a resident. */
export const guildNotices: readonly string[] = [
  '晚归的走后门，灯留着，别踩云伯种的葱。',
  '今夜有酒，没有架。想打架的，明晚请早。',
  '本帮不问出身，只问吃了没有。',
  '谁拿了议事厅的椅子？站着议了三天了。',
  '山下有人受了欺负，先去，再回来禀报。',
  '赢了别喊，输了别躲，饭点别迟。',
  '新来的弟兄，名字写大些，老的眼神不好。',
  '帮旗昨夜让风吹跑了。追回来的，赏鸡腿一只。',
  '借出去的剑，月底还。借出去的情，不用还。',
  '雨天歇操。石教头说歇的是操，不是你。',
  '今日起，打断木桩者，自己劈柴。',
  '门口那盏灯，谁走得最晚，谁添油。',
];

/** What residents write in the guild chat: to new members, and in reply to others. */
export const guildGreetings: readonly string[] = [
  '来了就是自家人。自己找地方坐。',
  '新面孔！酒算我的，菜算他的。',
  '差事在任务栏里，不急，先吃饭。',
  '别客气，帮里最大的规矩是添碗筷。',
];
export const guildReplies: readonly string[] = [
  '在呢，刚劈完柴。',
  '听见了，就来。',
  '这话说得，像咱们帮里的人。',
  '晚上首领要醒，都早点来。',
  '帮贡别攒着，鼓敲得越响，拳头越硬。',
  '你先忙，锅里给你留着。',
];

/** A guild of residents. */
export interface ResidentGuild {
  name: string;
  motto: string;
  homeMap: PlaceName;
  /** The name of the resident who leads it. */
  leader: string;
}

// biome-ignore format: one row, one line
export const residentGuilds: readonly ResidentGuild[] = [
  { name: '屋檐下', motto: '下雨了，都进来。', homeMap: 'village', leader: '柳下抚琴' },
  { name: '晚饭帮', motto: '天大的事，吃完再说。', homeMap: 'bamboo', leader: '独行老赵' },
  { name: '扫雪人', motto: '各扫门前雪，再扫隔壁的。', homeMap: 'snow', leader: '孤灯照雪' },
  { name: '三个绳结', motto: '少一个，都睡不着。', homeMap: 'harbour', leader: '船工大海' },
  { name: '顺路', motto: '去哪儿？巧了，我们也去。', homeMap: 'desert', leader: '响马回头' },
  { name: '从良中', motto: '今日无恶，明日再看。', homeMap: 'redrock', leader: '恶人老九' },
  { name: '磨剑十年', motto: '第十一年，换你来磨。', homeMap: 'forge', leader: '无锋' },
  { name: '看月亮的', motto: '天下第一让给你，月亮不让。', homeMap: 'imperial', leader: '一剑霜寒' },
];
