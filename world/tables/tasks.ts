import {
  Q_mission_base,
  Q_mission_reword,
  Q_mission_section,
  Q_mission_segment,
} from '../../src/game/data/bean/tasks.ts';
import { mapList } from '../content/places.ts';
import { experience, experienceOfKill, highestLevel } from './balance.ts';
import { type Goods, goods } from './cells.ts';
import { item } from './items.ts';
import { type Field, field, wild } from './monsters.ts';
import { gathered, person } from './people.ts';
import { type Row, range, rows, tidy } from './rows.ts';
import { type Step, story } from './story.ts';

const main = 1;
const daily = 2;
const guild = 3;
const bounty = 4;
const branch = 5;

type Task = Row<typeof Q_mission_base>;

const there = (map: number, [x, y]: readonly [number, number]) => `${map},${x},${y}`;

/** What has to be done, and where. */
function aimOf({ aim, to }: Step): Task {
  const taker = person(to);
  if ('kill' in aim) {
    const { id, name, map, cell } = field(aim.kill);
    return {
      q_mission_type: 2,
      q_finish_information_str: `${id},${aim.count}`,
      q_finish_describe: `击败${name}`,
      q_pathing: there(map, cell),
    };
  }
  if ('gather' in aim) {
    const { id, name, place, cells } = gathered[aim.gather];
    return {
      q_mission_type: 4,
      q_finish_information_str: `${id},${aim.count}`,
      q_finish_describe: `采集${name}`,
      q_pathing: there(mapList[place].id, cells[0]),
    };
  }
  if ('clear' in aim)
    return {
      q_mission_type: 7,
      q_finish_information_str: `${aim.clear},1`,
      q_finish_describe: aim.called,
      q_pathing: there(taker.map, taker.cell),
    };
  return { q_mission_type: 1, q_finish_describe: `拜访${taker.name}`, q_pathing: there(taker.map, taker.cell) };
}

/** Most of what it takes to be ready for the next step, so that the story carries its reader. */
function lesson(step: number): number {
  const from = story[step].level;
  const to = story[step + 1]?.level ?? from + 1;
  return to > from
    ? range(from, to - 1).reduce((sum, level) => sum + experience(level), 0) * 0.8
    : experience(from) * 0.3;
}

const mainTasks = story.map((step, i): Task => {
  const taker = person(step.to);
  return {
    q_mission_id: step.id,
    q_name: step.name,
    q_party_id: [...new Set(story.map(({ chapter }) => chapter))].indexOf(step.chapter) + 1,
    q_party_name: step.chapter,
    q_mission_name: step.name,
    q_mission_mainType: main,
    q_next_task: story[i + 1]?.id ?? 0,
    q_needLevel: step.level,
    q_needMission: story[i - 1]?.id ?? 0,
    ...aimOf(step),
    q_reword_id: step.id,
    q_deal_mission: step.id,
    q_describe: `${step.chapter}：${step.name}，事成后去见${taker.name}。`,
  };
});

/** Errands against the creatures of the wild, for each of the kinds that return every day. */
const errand =
  (type: number, first: number, name: string, count: number, completions: number) => (prey: Field, i: number) => ({
    q_mission_id: first + i,
    q_name: `${name}·${prey.name}`,
    q_mission_mainType: type,
    q_needLevel: Math.max(10, prey.level),
    q_mission_type: 2,
    q_finish_information_str: `${prey.id},${count}`,
    q_finish_describe: `击败${prey.name}`,
    q_pathing: there(mapList[prey.place].id, prey.cell),
    q_reword_id: first + i,
    q_completions: completions,
    q_reset_period: 1,
    q_self_motion: type === bounty ? 0 : 1,
    // Bounties are paid by the one who posts them.
    ...(type === bounty && { q_deal_mission: person('bounty').id }),
    prey,
    count,
  });

const errands = [
  ...wild.map(errand(daily, 20_001, '江湖日常', 20, 10)),
  ...wild.map(errand(guild, 30_001, '帮派差事', 15, 10)),
  ...wild.map(errand(bounty, 40_001, '悬赏', 12, 5)),
];

/** Side tasks that lead to each kind of dungeon; the tracker names them by their numbers. */
const visits = [
  { id: 60_001, name: '初试身手', zone: 13_001, called: '马场驯风', level: 18 },
  { id: 61_001, name: '竹海余波', zone: 11_001, called: '竹影刀光', level: 12 },
  { id: 62_001, name: '闭门苦练', zone: 14_001, called: '练功房', level: 20 },
  { id: 63_001, name: '登楼', zone: 17_001, called: '听风楼第一层', level: 23 },
];
const visitTasks = visits.map(({ id, name, zone, called, level }): Task => {
  const { map, cell, id: taker } = person('master');
  return {
    q_mission_id: id,
    q_name: name,
    q_mission_mainType: branch,
    q_needLevel: level,
    q_mission_type: 7,
    q_finish_information_str: `${zone},1`,
    q_finish_describe: `通关${called}`,
    q_pathing: there(map, cell),
    q_reword_id: id,
    q_deal_mission: taker,
    q_describe: '师父想看看你的长进。',
  };
});

export const tasks = rows(Q_mission_base, [
  ...mainTasks,
  ...errands.map(({ prey, count, ...row }): Task => row),
  ...visitTasks,
]);

const reward = (q_reward_id: number, exp: number, ...more: readonly Goods[]) => ({
  q_reward_id,
  q_reward: goods([item.experience, tidy(exp)], ...more),
});

export const taskRewards = rows(Q_mission_reword, [
  ...story.map(({ id, gives = [] }, i) => reward(id, lesson(i), ...gives)),
  ...errands.map(({ q_mission_id, prey, count, q_mission_mainType }) =>
    reward(
      q_mission_id,
      experienceOfKill(prey.level) * count,
      q_mission_mainType === guild ? [item.devotion, 20] : [item.boundGold, 10],
    ),
  ),
  ...visits.map(({ id, level }) => reward(id, experience(level) * 0.3, [item.boundGold, 50])),
]);

/** What is said when a task is handed in; a side task shows its description instead. */
export const words = rows(Q_mission_segment, [
  ...story.map(({ id, to, says }) => ({ q_segment_id: id, q_mission_npc: person(to).id, q_npcTalk_information: says })),
  { q_segment_id: person('master').id, q_mission_npc: person('master').id, q_npcTalk_information: '不错，又有长进。' },
]);

/** What each bounty is worth at a level, and what the last of the day adds. */
export const bounties = rows(
  Q_mission_section,
  range(1, highestLevel).map((level) => ({
    q_mission_lvsec: `${level}_${bounty}_0`,
    q_mission_randomid: errands
      .filter((task) => task.q_mission_mainType === bounty && task.q_needLevel <= level)
      .map((task) => task.q_mission_id)
      .join(';'),
    q_single_reward: goods([item.experience, tidy(experience(level) * 0.02)], [item.forgingStone, 2]),
    q_sec_rewards: goods([item.supplyToken]),
  })),
);

/** The tasks that one takes in, for the mark over his head. */
export const tasksOf = (npc: number): number[] => [
  ...story.filter(({ to }) => person(to).id === npc).map(({ id }) => id),
  ...(npc === person('master').id ? visits.map(({ id }) => id) : []),
];
